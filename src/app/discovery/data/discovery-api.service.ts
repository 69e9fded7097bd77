import { Injectable, inject } from '@angular/core';
import { tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { LanguageService } from '../../core/language/language.service';
import type {
  DiscoveredSpeciality,
  OnspotSpeciality,
  PractitionerSearchResult,
  PreSearchParams,
  SearchMatches,
  SymptomSearchResult,
} from './discovery.types';
import type { DiscoveredPractitioner } from '../../visits/appointments/discovered-practitioner.types';
import { PlatformApi } from '../../core/http/platform-api';
import { expects, type Expected } from '../../core/http/expects';
import { withEmptyError, withEmptyListError } from '../../core/http/empty-error';

/** Every search asks for the first 20 within a radius of 50. */
const SEARCH_RANGE = { distance: 50, limit: 20, skip: 0 };

/** A localized name finds in every language. */
type SearchTerm = PreSearchParams['value'];

/** Searches for doctors, specialities and symptoms. Failures carry nothing unless an operation says so. */
@Injectable({ providedIn: 'root' })
export class DiscoveryApiService {
  private readonly platform = inject(PlatformApi);
  private readonly language = inject(LanguageService);

  /** Without coordinates the search isn't bound to a place. */
  resolveSearchTerm(text: string, lat?: number, lon?: number, appointmentType?: string): Observable<SearchMatches> {
    const search = { text, location: { lat, lon }, ...SEARCH_RANGE, appointmentType };
    return this.load('/discovery/resolveterm', search, expects.recordOrNone());
  }

  /** A field of `extra` replaces the search's own of that name. */
  discoverPractitioners(
    skill: SearchTerm,
    speciality: SearchTerm,
    clinic: SearchTerm,
    lat?: number,
    lon?: number,
    appointmentType?: string,
    extra?: object,
  ): Observable<PractitionerSearchResult[]> {
    const search = { skill, speciality, clinic, location: { lat, lon }, ...SEARCH_RANGE, appointmentType };
    return this.load('/discovery/getpractitioners', { ...search, ...extra }, expects.listOrNone());
  }

  /** One record for each place where the doctor works. */
  getSelectedPractitionerDetails(doctor: { id: string }): Observable<DiscoveredPractitioner[]> {
    return this.load('/discovery/getPractitionerDtls', { practId: doctor.id }, expects.listOrNone());
  }

  getSpecialities(source: string): Observable<DiscoveredSpeciality[]> {
    const body = { source, getFrequentSpeciality: source === 'HOME' };
    return this.load('/discovery/getSpecialities', body, expects.listOrNone<DiscoveredSpeciality>()).pipe(
      tap((list) => list.forEach((entry) => (entry.specialityName ||= entry.local_names?.names ?? null))),
    );
  }

  getSymptomsBySearch(
    term: string,
    facilityId: string | undefined,
    source: string,
  ): Observable<{ symptomes?: SymptomSearchResult[] }> {
    const body = { directiveCode: 'SYMPTOMS', searchString: term, facilityId, source, isBackgroundProcess: true };
    return this.load('/appointments/searchSymptoms', body, expects.recordOrNone());
  }

  /** The skill sets of the express clinics. */
  getExpressOption(): Observable<object[]> {
    const body = { localeCode: this.language.getCurrentLanguage(), isBackgroundProcess: true };
    return this.load('/persons/listSkillSetMasters', body, expects.listOrNone());
  }

  /** A failure carries an empty list. */
  getSpecialitiesForOnspot(): Observable<OnspotSpeciality[]> {
    return this.platform
      .ask('/persons/getSpecialitiesForOnspot', { isBackgroundProcess: true }, expects.listOrNone<OnspotSpeciality>())
      .pipe(withEmptyListError());
  }

  private load<T>(path: string, body: object, expected: Expected<T>): Observable<T> {
    return this.platform.ask(path, body, expected).pipe(withEmptyError());
  }
}
