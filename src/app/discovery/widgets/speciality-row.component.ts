import { Component, booleanAttribute, inject, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { chevronForward } from 'ionicons/icons';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import type { ListedSpeciality } from '../chooser.types';
import { specialityIcon } from './speciality-icon';

const DOCTORS = 'FINDDOCSPEC#TITLE#LABEL#DOCTORCOUNT';
/** Whole phrases, since Arabic counts one and two without a digit. */
const FEW_DOCTORS: Partial<Record<number, string>> = {
  1: 'FINDDOCSPEC#TITLE#LABEL#DOCTORCOUNT#ONE',
  2: 'FINDDOCSPEC#TITLE#LABEL#DOCTORCOUNT#TWO',
};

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
          <span class="v-small v-quiet">{{ countText() }}</span>
        }
      </span>
      <ion-icon name="chevron-forward" aria-hidden="true" />
    </button>
  `,
  styleUrl: './lists.css',
  styles: `
    .v-row {
      min-height: 68px;
    }
    .v-row > ion-icon {
      flex: none;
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
  private readonly translate = inject(TranslatePipe);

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

  /** Not every server has those phrases; its own plural then serves better than a word of another language. */
  protected countText(): string {
    const { doctorsCount = 0 } = this.speciality();
    const few = FEW_DOCTORS[doctorsCount];
    const phrase = few && this.translate.optional(few);
    return phrase || `${this.translate.transform(doctorsCount, 'NUMBERS')} ${this.translate.transform(DOCTORS)}`;
  }
}
