import { Injectable, type Provider, inject } from '@angular/core';
import { type Observable, catchError, defer, map, of } from 'rxjs';
import { expects } from '../http/expects';
import { RecordsApi } from '../http/records-api';

import { GET_COUNTRY_LIST, type CountryListEntry } from './country-list.token';

/** The records server's countries, asked for once. */
@Injectable({ providedIn: 'root' })
export class CountriesService {
  private readonly records = inject(RecordsApi);
  private countries: CountryListEntry[] | undefined;

  /** Without a request: empty until they have been fetched. */
  getHeldCountries(): CountryListEntry[] {
    return this.countries ?? [];
  }

  /** Empty on failure; the next call then asks again. */
  getCountryList(): Observable<CountryListEntry[]> {
    return defer(() => {
      if (this.countries) return of(this.countries);
      return this.records.ask('masters/countrycodes', {}, expects.bare<CountryListEntry[]>(Array.isArray)).pipe(
        map((list) => (this.countries = list)),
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
