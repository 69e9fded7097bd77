import { Injectable, inject } from '@angular/core';
import { tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { LanguageService } from '../../core/language/language.service';
import type { DiscoveredPractitioner, DiscoveredSpeciality, OnspotSpeciality, SearchMatches } from './discovery.types';
import { dataOrEmptyError, dataOrEmptyListError } from '../../core/http/reply';
import { PlatformApi } from '../../core/http/platform-api';

/** Every search asks for the first 20 within a radius of 50. */
const SEARCH_RANGE = { distance: 50, limit: 20, skip: 0 };

/** Searches for doctors, specialities and symptoms. Failures carry nothing unless an operation says so. */
@Injectable({ providedIn: 'root' })
export class DiscoveryApiService {
  private readonly platform = inject(PlatformApi);
  private readonly language = inject(LanguageService);

  resolveSearchTerm(text: string, lat: number, lon: number, appointmentType: string): Observable<SearchMatches> {
    return this.ask('/discovery/resolveterm', { text, location: { lat, lon }, ...SEARCH_RANGE, appointmentType });
  }

  /** A field of `extra` replaces the search's own of that name. */
  discoverPractitioners(
    skill: string | null,
    speciality: string | null,
    clinic: string | null,
    lat: number,
    lon: number,
    appointmentType: string,
    extra?: object,
  ): Observable<DiscoveredPractitioner[]> {
    const search = { skill, speciality, clinic, location: { lat, lon }, ...SEARCH_RANGE, appointmentType };
    return this.ask('/discovery/getpractitioners', { ...search, ...extra });
  }

  /** One record for each place where the doctor works. */
  getSelectedPractitionerDetails(doctor: { id: string }): Observable<DiscoveredPractitioner[]> {
    return this.ask('/discovery/getPractitionerDtls', { practId: doctor.id });
  }

  getSpecialities(source: string): Observable<DiscoveredSpeciality[]> {
    const body = { source, getFrequentSpeciality: source === 'HOME' };
    return this.ask<DiscoveredSpeciality[]>('/discovery/getSpecialities', body).pipe(
      tap((list) => list?.forEach((entry) => (entry.specialityName ||= entry.local_names?.names ?? null))),
    );
  }

  getSymptomsBySearch(term: string, facilityId: string | null, source: string): Observable<{ symptomes?: object[] }> {
    const body = { directiveCode: 'SYMPTOMS', searchString: term, facilityId, source, isBackgroundProcess: true };
    return this.ask('/appointments/searchSymptoms', body);
  }

  /** The skill sets of the express clinics. */
  getExpressOption(): Observable<object[]> {
    return this.ask('/persons/listSkillSetMasters', { localeCode: this.language.getCurrentLanguage() });
  }

  /** A failure carries an empty list. */
  getSpecialitiesForOnspot(): Observable<OnspotSpeciality[]> {
    return this.platform.post<OnspotSpeciality[]>('/persons/getSpecialitiesForOnspot', {}).pipe(dataOrEmptyListError());
  }

  private ask<T>(path: string, body: object): Observable<T> {
    return this.platform.post<T>(path, body).pipe(dataOrEmptyError());
  }
}
