import { Component, booleanAttribute, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { chevronForward } from 'ionicons/icons';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import type { ListedSpeciality } from '../chooser.types';
import { specialityIcon } from './speciality-icon';

/** A speciality in a list; with the number of its doctors where the list has counted them. */
@Component({
  selector: 'app-speciality-row',
  imports: [IonIcon, TranslatePipe],
  template: `
    <button type="button" class="v-row" [attr.aria-current]="isCurrent() || null" (click)="chosen.emit()">
      @if (withIcon()) {
        <span class="v-icon-square"><ion-icon [src]="specialityIcon(speciality())" aria-hidden="true" /></span>
      }
      <span class="text">
        <span class="v-strong">{{ speciality().specialityName | translate: 'LANGARRAY' : 'name' }}</span>
        @if (withCount()) {
          <span class="v-small v-quiet">{{
            speciality().doctorsCount ?? 0 | translate: 'COUNTED' : 'FINDDOCSPEC#TITLE#LABEL#DOCTORCOUNT'
          }}</span>
        }
      </span>
      <ion-icon name="chevron-forward" aria-hidden="true" />
    </button>
  `,
  styleUrl: './lists.css',
  styles: `
    .v-row {
      /* Before large text breaks a word. */
      flex-wrap: wrap;
      gap: var(--v-space-1) 14px;
      min-height: 68px;
    }
    .v-row > ion-icon {
      flex: none;
      margin-inline-start: auto;
      color: var(--v-text-3);
      font-size: 20px;
    }
    [aria-current] .v-icon-square {
      box-shadow: inset 0 0 0 2px var(--ion-color-primary);
    }
    [aria-current] .v-strong {
      color: var(--ion-color-primary);
    }
  `,
})
export class SpecialityRowComponent {
  readonly speciality = input.required<ListedSpeciality>();
  readonly withIcon = input(true);
  readonly withCount = input(false, { transform: booleanAttribute });
  /** Chosen earlier in this booking. */
  readonly isCurrent = input(false);
  readonly chosen = output();

  protected readonly specialityIcon = specialityIcon;

  constructor() {
    addIcons({ chevronForward });
  }
}
