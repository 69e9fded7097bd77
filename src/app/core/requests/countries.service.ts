import { HttpClient } from '@angular/common/http';
import { Injectable, type Provider, inject } from '@angular/core';
import { type Observable, catchError, defer, map, of } from 'rxjs';

import { GET_COUNTRY_LIST, type CountryListEntry } from './country-list.token';
import { SessionStore } from '../session/session.store';

/** The records server's countries, asked for once. */
@Injectable({ providedIn: 'root' })
export class CountriesService {
  private readonly http = inject(HttpClient);
  private readonly session = inject(SessionStore);
  private countries: CountryListEntry[] | undefined;

  /** Without a request: empty until they have been fetched. */
  getHeldCountries(): CountryListEntry[] {
    return this.countries ?? [];
  }

  /** Empty on failure; the next call then asks again. */
  getCountryList(): Observable<CountryListEntry[]> {
    return defer(() => {
      if (this.countries) return of(this.countries);
      return this.http.post<CountryListEntry[]>(`${this.session.getRepoUrl()}api/masters/countrycodes`, {}).pipe(
        map((list) => {
          if (!Array.isArray(list)) throw new TypeError('No list of countries');
          return (this.countries = list);
        }),
        catchError(() => of([])),
      );
    });
  }
}

/** For the country chooser, which lies below all requests. */
export function provideCountryList(): Provider {
  return {
    provide: GET_COUNTRY_LIST,
    useFactory: (countries: CountriesService) => () => countries.getCountryList(),
    deps: [CountriesService],
  };
}
