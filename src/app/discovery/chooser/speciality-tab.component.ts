import { Component, inject } from '@angular/core';
import { searchOutline } from 'ionicons/icons';

import { SearchFieldComponent } from '../../shared/inputs/search-field.component';
import { SearchPipe } from '../../shared/pipes/lists/search';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { SpecialityRowComponent } from '../widgets/speciality-row.component';
import { ClinicChooserStore } from './clinic-chooser.store';

@Component({
  selector: 'app-speciality-tab',
  imports: [EmptyStateComponent, SearchFieldComponent, SearchPipe, SpecialityRowComponent, TranslatePipe],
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
      <ul class="rows">
        @for (speciality of shown; track speciality.specialityId) {
          <li>
            <app-speciality-row
              [speciality]="speciality"
              [isCurrent]="speciality.specialityId === store.selections.selectedSpeciality"
              (chosen)="store.selectSpeciality(speciality)"
            />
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
  `,
})
export class SpecialityTabComponent {
  protected readonly store = inject(ClinicChooserStore);
  protected readonly searchOutline = searchOutline;
}
