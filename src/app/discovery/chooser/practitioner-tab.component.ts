/*
 * Lists the doctors for the choices made so far, narrowed by a text and, if wished, to those free
 * today. The text and the switch are kept in the shared store, the doctors and their dates in the
 * availability marks, and this component holds little more than the number of rows built. The
 * filtered list is handed to the row builder, which gives out a part of it and adds more when the
 * end of the list is reached. Choosing a card confirms the doctor in the store.
 */
import { Component, inject } from '@angular/core';
import { searchOutline } from 'ionicons/icons';

import { SearchFieldComponent } from '../../shared/inputs/search-field.component';
import { SearchPipe } from '../../shared/pipes/lists/search';
import { DoctorSpecialityPipe } from '../../core/translate/doctor-speciality.pipe';
import { builtRows } from '../../shared/directives/built-rows';
import { ListEndDirective } from '../../shared/directives/list-end.directive';
import type { Loadable } from '../../shared/widgets/load-state/load';
import { LoadStateComponent } from '../../shared/widgets/load-state/load-state.component';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { AvailabilityMarks } from '../availability/availability-marks';
import { DoctorCardComponent } from '../widgets/doctor-card.component';
import { TodayToggleComponent } from '../widgets/today-toggle.component';
import { ClinicChooserStore } from './clinic-chooser.store';
import { FoundCountComponent } from '../../shared/inputs/found-count.component';

/**
 * With no doctor found, the template looks for the reason in a fixed order: a link still being
 * followed, then days still loading while only today's doctors are wanted, and last a search
 * without a match. If the days failed and the switch is on, the empty message is held back, since
 * nobody can tell who is free and the notice above already says so. With the switch off, the first
 * date isn't passed to the filter, so missing days don't hide a doctor.
 */
@Component({
  selector: 'app-practitioner-tab',
  imports: [
    DoctorCardComponent,
    DoctorSpecialityPipe,
    EmptyStateComponent,
    FoundCountComponent,
    ListEndDirective,
    LoadStateComponent,
    SearchFieldComponent,
    SearchPipe,
    TodayToggleComponent,
    TranslatePipe,
  ],
  template: `
    <app-search-field
      [placeholder]="'FINDDOCSPEC#PLACEHOLDER#SEARCH#PRACT' | translate"
      [value]="store.commonSearch"
      (searched)="store.commonSearch = $event"
    />
    <div class="v-section">
      @if (store.selections.selectedSpecialityObj?.specialityName | translate: 'LANGARRAY' : 'name'; as speciality) {
        <h2>{{ speciality }}</h2>
      }
      <app-today-toggle [(checked)]="store.showTodayPractOnly" />
    </div>
    @let daysFailed = availability.days.state() === 'failed';
    @if (daysFailed) {
      <app-load-state compact failedText="SLOTS#MOBILE#MESSAGE#NOTLOADED" [of]="availability.days" />
    }
    @let found =
      availability.doctors
        | search
          : store.commonSearch
          : 'resourceName'
          : 'LANGARRAY'
          : 'name'
          : 'list'
          : store.showTodayPractOnly && availability.slotDates[0];
    @let shown = built.of(found);
    <app-found-count [text]="store.commonSearch" [count]="found.length" />
    @if (found.length) {
      <ul class="v-stack">
        @for (doctor of shown.rows; track doctor.resourceId) {
          <li>
            <app-doctor-card
              [doctor]="doctor"
              [subtitle]="doctor | doctorSpeciality: 'INFO'"
              [isCurrent]="doctor.resourceId === store.selections.selectedPractitioner"
              [chargeFor]="store.chargeFor"
              [dates]="daysFailed ? undefined : availability.slotDates"
              (chosen)="store.confirmPractitioner(doctor)"
            />
          </li>
        }
      </ul>
      <div [appListEnd]="shown.end" (reached)="built.more()"></div>
    } @else if (store.isFollowingLink()) {
      <app-load-state [of]="following" />
    } @else if (store.showTodayPractOnly && availability.days.busy()) {
      <app-load-state [of]="availability.days" />
    } @else if (!daysFailed || !store.showTodayPractOnly) {
      <app-empty-state [icon]="searchOutline" text="CHOOSEPRACT#NO#SEARCH#FOUND" />
    }
  `,
  styleUrl: '../widgets/lists.css',
  styles: `
    .v-section {
      flex-wrap: wrap;
      row-gap: 0;
      padding-block: var(--v-space-2) var(--v-space-1);
    }
    app-load-state {
      margin-bottom: var(--v-space-3);
    }
  `,
})
export class PractitionerTabComponent {
  protected readonly store = inject(ClinicChooserStore);
  /**
   * Once the days have failed, the cards get undefined and not an old or empty list of dates.
   */
  protected readonly availability = inject(AvailabilityMarks);
  /**
   * Either a new text or the switch begins the rows again. They are joined into one string, as
   * 'oma' and true give 'oma,true', because a new array would differ from the last one at each
   * call even with the same content.
   */
  protected readonly built = builtRows({
    startsAnewWith: () => [this.store.commonSearch, this.store.showTodayPractOnly].join(),
  });
  /**
   * A stand-still state for the loading widget: it reports loading for good and has nothing to
   * load. The store follows the link, and the widget goes when isFollowingLink() turns false or
   * doctors appear.
   */
  protected readonly following: Loadable = { state: () => 'loading', load: () => undefined };
  protected readonly searchOutline = searchOutline;
}
