import { Component, computed, inject, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { chevronForward } from 'ionicons/icons';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import type { ListedSpeciality } from '../discovery.types';

/** The picture of general medicine. */
const DEFAULT_ICON = '7';
const DOCTORS = 'FINDDOCSPEC#TITLE#LABEL#DOCTORCOUNT';
/** Whole phrases, since Arabic counts one and two without a digit. */
const FEW_DOCTORS: Partial<Record<number, string>> = {
  1: 'FINDDOCSPEC#TITLE#LABEL#DOCTORCOUNT#ONE',
  2: 'FINDDOCSPEC#TITLE#LABEL#DOCTORCOUNT#TWO',
};

/** A speciality in a list (`ul.rows`), with the number of its doctors where the list knows it. */
@Component({
  selector: 'app-speciality-row',
  imports: [IonIcon, TranslatePipe],
  template: `
    <button type="button" class="v-row" [attr.aria-current]="isCurrent() || null" (click)="chosen.emit()">
      <span class="v-icon-square"><ion-icon [src]="icon() ?? ownIcon()" aria-hidden="true" /></span>
      <span class="text">
        <span class="v-strong">{{ speciality().specialityName | translate: 'LANGARRAY' : 'name' }}</span>
        @if (speciality().doctorsCount; as count) {
          <span class="v-small v-quiet">{{ countText(count) }}</span>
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
  readonly speciality = input.required<ListedSpeciality>();
  /** Chosen earlier in this booking. */
  readonly isCurrent = input(false);
  /** A file, where the speciality's own picture doesn't do. */
  readonly icon = input<string>();
  readonly chosen = output();

  private readonly translate = inject(TranslatePipe);

  protected readonly ownIcon = computed(
    () => `./assets/icon/speciality/${encodeURIComponent(this.speciality().icon || DEFAULT_ICON)}.svg`,
  );

  constructor() {
    addIcons({ chevronForward });
  }

  /** Not every server has those phrases; its own plural then serves better than a word of another language. */
  protected countText(doctorsCount: number): string {
    const few = FEW_DOCTORS[doctorsCount];
    const phrase = few && this.translate.optional(few);
    return phrase || `${this.translate.transform(doctorsCount, 'NUMBERS')} ${this.translate.transform(DOCTORS)}`;
  }
}
