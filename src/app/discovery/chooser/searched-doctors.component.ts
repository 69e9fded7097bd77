/*
 * Lists the doctors who belong to the speciality picked in the search, with a field to narrow them
 * by name. The store supplies the doctors and keeps the text, and the filtered list passes through
 * the row builder, so a long list grows as its end is reached. The count is taken from the
 * filtered list and not from the rows built so far. A tap gives the doctor back to the store
 * together with the view it came from. No dates are passed to the cards.
 */
import { Component, inject } from '@angular/core';
import { searchOutline } from 'ionicons/icons';

import { DoctorSpecialityPipe } from '../../core/translate/doctor-speciality.pipe';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { builtRows } from '../../shared/directives/built-rows';
import { ListEndDirective } from '../../shared/directives/list-end.directive';
import { SearchFieldComponent } from '../../shared/inputs/search-field.component';
import { SearchPipe } from '../../shared/pipes/lists/search';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import { DoctorCardComponent } from '../widgets/doctor-card.component';
import { ClinicChooserStore } from './clinic-chooser.store';
import { FoundCountComponent } from '../../shared/inputs/found-count.component';

/** The doctors of one speciality, at whichever clinic. */
@Component({
  selector: 'app-searched-doctors',
  imports: [
    DoctorCardComponent,
    DoctorSpecialityPipe,
    EmptyStateComponent,
    FoundCountComponent,
    ListEndDirective,
    SearchFieldComponent,
    SearchPipe,
    TranslatePipe,
  ],
  template: `
    <app-search-field
      [placeholder]="'FINDDOCSPEC#PLACEHOLDER#SEARCH#PRACT' | translate"
      [value]="store.commonSearch"
      (searched)="store.commonSearch = $event"
    />
    <h2>{{ store.selections.selectedSpecialityObj?.specialityName | translate: 'LANGARRAY' : 'name' }}</h2>
    @let found =
      store.allPractInSearchedSpecialities | search: store.commonSearch : 'resourceName' : 'LANGARRAY' : 'name';
    @let shown = built.of(found);
    <app-found-count [text]="store.commonSearch" [count]="found.length" />
    <ul class="v-stack">
      @for (doctor of shown.rows; track doctor.resourceId) {
        <li>
          <app-doctor-card
            [doctor]="doctor"
            [subtitle]="doctor | doctorSpeciality: 'INFO'"
            (chosen)="store.choosePractitonerFromSearch(doctor, 'SPECSEARCHPRACT')"
          />
        </li>
      } @empty {
        <li><app-empty-state [icon]="searchOutline" text="CHOOSEPRACT#NO#SEARCH#FOUND" /></li>
      }
    </ul>
    <div [appListEnd]="shown.end" (reached)="built.more()"></div>
  `,
  styleUrl: '../widgets/lists.css',
  styles: `
    h2 {
      margin-block: var(--v-space-4) var(--v-space-3);
    }
  `,
})
export class SearchedDoctorsComponent {
  /**
   * The field writes its text straight into commonSearch, which other views of the chooser use as
   * well, so the text isn't lost with this component.
   */
  protected readonly store = inject(ClinicChooserStore);
  /**
   * The text is the one thing that narrows this list, so it alone begins the rows again. It is
   * read through a function, since the field in the store changes after this line has run.
   */
  protected readonly built = builtRows({ startsAnewWith: () => this.store.commonSearch });
  protected readonly searchOutline = searchOutline;
}
