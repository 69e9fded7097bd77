import { Component, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { chevronForward, searchOutline } from 'ionicons/icons';

import { SearchFieldComponent } from '../../shared/inputs/search-field.component';
import { SearchPipe } from '../../shared/pipes/lists/search';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import type { ListedSpeciality } from '../discovery.types';
import { ClinicChooserStore } from './clinic-chooser.store';

/** The picture of general medicine. */
const DEFAULT_ICON = '7';
const DOCTORS = 'FINDDOCSPEC#TITLE#LABEL#DOCTORCOUNT';
/** Whole phrases, since Arabic counts one and two without a digit. */
const FEW_DOCTORS: Partial<Record<number, string>> = {
  1: 'FINDDOCSPEC#TITLE#LABEL#DOCTORCOUNT#ONE',
  2: 'FINDDOCSPEC#TITLE#LABEL#DOCTORCOUNT#TWO',
};

@Component({
  selector: 'app-speciality-tab',
  imports: [IonIcon, EmptyStateComponent, SearchFieldComponent, SearchPipe, TranslatePipe],
  template: `
    @if (!store.applicableSpecialities) {
      <app-search-field
        [placeholder]="'FINDDOCSPEC#PLACEHOLDER#SEARCH#SPECIALITY' | translate"
        [value]="store.commonSearch"
        (searched)="store.commonSearch = $event"
      />
    }
    @let shown =
      store.applicableSpecialities
        ? (store.specialities | search: store.applicableSpecialities : 'specialityId' : 'SPECIDS')
        : (store.specialities | search: store.commonSearch : 'specialityName' : 'LANGARRAY' : 'name');
    @if (shown.length) {
      <ul>
        @for (speciality of shown; track speciality.specialityId) {
          <li>
            <button
              type="button"
              class="v-row"
              [attr.aria-current]="speciality.specialityId === store.selections.selectedSpeciality || null"
              (click)="store.selectSpeciality(speciality)"
            >
              <span class="v-icon-square"><ion-icon [src]="iconOf(speciality)" aria-hidden="true" /></span>
              <span class="text">
                <span class="v-strong">{{ speciality.specialityName | translate: 'LANGARRAY' : 'name' }}</span>
                <span class="v-small v-quiet">{{ countText(speciality) }}</span>
              </span>
              <ion-icon name="chevron-forward" aria-hidden="true" />
            </button>
          </li>
        }
      </ul>
    } @else {
      <app-empty-state [icon]="searchOutline" text="CHOOSESPEC#NO#SEACRCH#FOUND" />
    }
  `,
  styleUrl: '../widgets/lists.css',
  styles: `
    app-search-field {
      margin-bottom: var(--v-space-2);
    }
    li {
      position: relative;
    }
    li + li::before {
      content: '';
      position: absolute;
      inset-inline: 58px 0;
      border-top: 1px solid var(--ion-border-color);
    }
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
export class SpecialityTabComponent {
  protected readonly store = inject(ClinicChooserStore);
  private readonly translate = inject(TranslatePipe);
  protected readonly searchOutline = searchOutline;

  constructor() {
    addIcons({ chevronForward });
  }

  /** Not every server has those phrases; its own plural then serves better than a word of another language. */
  protected countText({ doctorsCount = 0 }: ListedSpeciality): string {
    const few = FEW_DOCTORS[doctorsCount];
    const phrase = few && this.translate.optional(few);
    return phrase || `${this.translate.transform(doctorsCount, 'NUMBERS')} ${this.translate.transform(DOCTORS)}`;
  }

  protected iconOf({ icon }: ListedSpeciality): string {
    return `./assets/icon/speciality/${encodeURIComponent(icon || DEFAULT_ICON)}.svg`;
  }
}
