/*
 * Offers the specialities of the chosen clinic, or those of the server when any clinic will do,
 * next to the symptoms that match the same text. Typing filters the specialities in place and
 * starts the symptom search. A chosen symptom replaces the whole list with its linked specialities
 * until the patient goes back. Whichever way a speciality is reached, the choice ends in the same
 * call to the store.
 */
import { Component, inject } from '@angular/core';

import { SearchFieldComponent } from '../../shared/inputs/search-field.component';
import { SearchPipe } from '../../shared/pipes/lists/search';
import { LoadStateComponent } from '../../shared/widgets/load-state/load-state.component';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { FoundSymptomsComponent } from '../symptoms/found-symptoms.component';
import { LinkedSpecialitiesComponent } from '../symptoms/linked-specialities.component';
import { SpecialityRowComponent } from '../widgets/speciality-row.component';
import { ClinicChooserStore } from './clinic-chooser.store';
import { FoundCountComponent } from '../../shared/inputs/found-count.component';

/**
 * When the store has applicable specialities, the list is filtered by their ids and the search
 * field is left out, so the typed text has no part in it. The list counts as loaded at once for a
 * single clinic, but for any clinic only when the server's specialities have come; until then the
 * loading state stands in its place. The count waits for the symptoms and then adds both: 3
 * specialities and 2 symptoms give 5. A row shows its number of doctors for a single clinic alone.
 */
@Component({
  selector: 'app-speciality-tab',
  imports: [
    FoundCountComponent,
    FoundSymptomsComponent,
    LinkedSpecialitiesComponent,
    LoadStateComponent,
    SearchFieldComponent,
    SearchPipe,
    SpecialityRowComponent,
    TranslatePipe,
  ],
  template: `
    @let symptoms = store.search.symptoms;
    @if (symptoms.selected()) {
      <app-linked-specialities
        heading="FINDDOCSPEC#TITLE#LABEL#LINKEDSPEC#SYMPTOM#VC"
        [of]="symptoms"
        (chosen)="store.selectSpeciality($event)"
        (back)="store.goBackToSymptomSearch()"
      />
    } @else {
      @if (!store.applicableSpecialities) {
        <app-search-field
          [placeholder]="'FINDDOCSPEC#PLACEHOLDER#SEARCH#SPECIALITY' | translate"
          [value]="store.commonSearch"
          (searched)="search($event)"
        />
      }
      @let shown =
        store.applicableSpecialities
          ? (store.specialities | search: store.applicableSpecialities : 'specialityId' : 'SPECIDS')
          : (store.specialities | search: store.commonSearch : 'specialityName' : 'LANGARRAY' : 'name');
      @let isLoaded = !store.isAnyFacility || store.serverSpecialities.state() === 'content';
      <app-found-count
        [text]="store.commonSearch"
        [count]="symptoms.state() === 'loading' ? undefined : shown.length + (symptoms.symptoms()?.length ?? 0)"
      />
      <app-found-symptoms
        heading="FINDDOCSPEC#TITLE#LABEL#SYMPTOM#VC"
        emptyText="CHOOSESPEC#NO#SEACRCH#FOUND"
        [of]="symptoms"
        [among]="store.specialities"
        [alone]="isLoaded && !shown.length"
      />
      @if (!isLoaded) {
        <app-load-state [of]="store.serverSpecialities" />
      } @else if (shown.length) {
        @if (symptoms.symptoms()?.length) {
          <h2>{{ 'FINDDOCSPEC#TITLE#LABEL#SEARCH#SPEC' | translate }}</h2>
        }
        <ul class="lined">
          @for (speciality of shown; track $index) {
            <li>
              <app-speciality-row
                [speciality]="speciality"
                [withCount]="!store.isAnyFacility"
                [isCurrent]="speciality.specialityId === store.selections.selectedSpeciality"
                (chosen)="store.selectSpeciality(speciality)"
              />
            </li>
          }
        </ul>
      }
    }
  `,
  styleUrl: '../widgets/lists.css',
  styles: `
    app-search-field {
      margin-bottom: var(--v-space-2);
    }
    h2 {
      margin-top: var(--v-space-4);
    }
  `,
})
export class SpecialityTabComponent {
  /**
   * Shared with the page, so the chosen speciality is still marked when the tab is opened again.
   */
  protected readonly store = inject(ClinicChooserStore);

  /**
   * Both searches must get the same text, because the count adds their results and the symptom
   * list is told whether it stands alone. With one of them left behind, matches of two different
   * texts would be shown together.
   */
  protected search(text: string): void {
    this.store.commonSearch = text;
    // Sent on for an empty text too, so that symptoms of the text before aren't left beside the
    // full list.
    this.store.search.symptoms.search(text);
  }
}
