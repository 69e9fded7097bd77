/*
 * Holds the typed text, the open panel, the symptom search and the doctors seen before, and
 * derives from them what the chooser has to show. Input goes to the text and to the symptoms at
 * once, while the recent doctors are loaded apart from it. The answer of the server gives ids
 * alone, which are matched with the doctors that can be visited. The lists of doctors and
 * specialities are built on first use and then kept.
 */
import { inject } from '@angular/core';
import { map, of } from 'rxjs';

import type { Practitioner, Speciality } from '../../core/master/master.types';
import { Practitioners } from '../../core/master/practitioners';
import { PermissionService } from '../../core/permissions/permission.service';
import { PatientFacilitiesService } from '../../core/requests/patient-facilities.service';
import { SessionStore } from '../../core/session/session.store';
import { firstOfEach } from '../../core/util/groups';
import { Load } from '../../shared/widgets/load-state/load';
import { OfferedClinics } from '../data/offered-clinics';
import { SymptomSearch } from '../symptoms/symptom-search';
import { consultTypesFor } from './chooser-lists';
import type { ChooserTab } from './chooser-views';

/** What the chooser's search fields know: the text and panel of the clinic list, and the symptoms of all. Make it where `inject` works. */
export class ClinicSearch {
  private readonly practitioners = inject(Practitioners);
  private readonly patientFacilities = inject(PatientFacilitiesService);
  private readonly session = inject(SessionStore);
  private readonly permission = inject(PermissionService);

  filterSearch = '';
  /** The panel is open. */
  focusView = false;
  readonly symptoms: SymptomSearch;
  /**
   * The arrow function reads the login and the doctors when a load runs, not when this field is
   * set.
   */
  readonly recentlyConsultedPracts = new Load(() => this.getRecentPracts());

  /**
   * Filled at the first read and not reset in this class, so the master data should be there
   * before either getter is used.
   */
  private doctors?: Practitioner[];
  private specialities?: Speciality[];

  constructor(choosenTab: () => ChooserTab) {
    // Injected here and kept for the functions below, which run later, when `inject` no longer
    // works.
    const clinics = inject(OfferedClinics);
    this.symptoms = new SymptomSearch({
      // Functions, so that a change of tab or clinic counts at the next call. The name of the tab
      // is put in capitals after the prefix.
      source: () => `SPECDOC_CLINIC_${choosenTab().toUpperCase()}`,
      facilityId: () => clinics.selectedId(),
      specialities: () => this.allSpecialities,
    });
  }

  /** Who can be visited, once for each clinic. */
  get allPractitioner(): Practitioner[] {
    return (this.doctors ??= this.practitioners.getAllPractitioners(false, true, consultTypesFor('HOSPITAL')));
  }

  get allSpecialities(): Speciality[] {
    return (this.specialities ??= this.practitioners.getAllSpecialities(true, true, true, true));
  }

  /** What was found takes the place of the clinics. */
  get hasResults(): boolean {
    // A chosen symptom counts even with the panel closed, a text only while it is open. After
    // back() with 'al' still typed this is false, and the clinics return.
    return !!this.symptoms.selected() || (this.focusView && !!this.filterSearch);
  }

  /** The panel has something to close. */
  get isOpen(): boolean {
    // Loading and failed recent doctors count as something to close. With no text and an empty
    // answer, a focused field alone doesn't make the panel open.
    return this.focusView && (!!this.filterSearch || this.recentlyConsultedPracts.state() !== 'empty');
  }

  clinicListSearchFocus(): void {
    this.focusView = true;
  }

  handleInput(text: string): void {
    this.filterSearch = text;
    this.focusView = true;
    // Each text is passed on, an empty one too, so the symptoms keep step with the lists filtered
    // by filterSearch.
    this.symptoms.search(text);
  }

  /** Once for the page; a failure is asked about again. */
  fetchRecentPracts(): void {
    const recent = this.recentlyConsultedPracts;
    // Loading without being busy means that no request is under way yet. A busy one is left alone,
    // so a second caller doesn't ask twice, and content or an empty answer stays as it is.
    if (recent.state() === 'failed' || (recent.state() === 'loading' && !recent.busy())) recent.load();
  }

  /** Closes the panel. */
  back(): void {
    this.focusView = false;
  }

  /**
   * Leaves the panel as it is; close() clears and hides.
   */
  clear(): void {
    this.filterSearch = '';
    this.symptoms.clear();
  }

  close(): void {
    this.clear();
    this.back();
  }

  private getRecentPracts() {
    // A guest gets an empty list without a request, which keeps this case apart from a failure.
    if (!this.session.getIsLoggedIn()) return of([]);
    // A missing limit is sent as null. A limit of 0 would stay 0, since ?? replaces null and
    // undefined alone.
    const limit = this.permission.canViewOption('CLINICAPPTRECENTCONSULTRESPONSELIMIT') ?? null;
    return this.patientFacilities.getRecentPractitioners({ limit, isBackgroundProcess: true }).pipe(
      map((visited) => {
        const ids = new Set(visited.map(({ resourceId }) => resourceId));
        // Goes through the doctors and not the visits, so the order is that of the master data,
        // and a doctor who can no longer be visited drops out.
        const known = this.allPractitioner.filter(({ resourceId }) => ids.has(resourceId));
        // A doctor is listed once for each clinic. Visits to Omar and Omar give one id; if he
        // works at two clinics, two entries match and one is kept.
        return firstOfEach(known, ({ resourceId }) => resourceId);
      }),
    );
  }
}
