import { Injectable, type Provider, inject } from '@angular/core';
import { type Observable, catchError, defer, of, tap } from 'rxjs';
import { expects } from '../http/expects';
import { RecordsApi } from '../http/records-api';

import { LanguageService } from '../language/language.service';
import { GET_COUNTRY_LIST, type CountryListEntry } from './country-list.token';

/** The records server's countries, asked for once in each language. */
@Injectable({ providedIn: 'root' })
export class CountriesService {
  private readonly records = inject(RecordsApi);
  private readonly language = inject(LanguageService);

  private held: { language: string; countries: CountryListEntry[] } | undefined;

  /** Without a request: empty until they have been fetched. */
  getHeldCountries(): CountryListEntry[] {
    return this.held?.countries ?? [];
  }

  /** Empty on failure; the next call then asks again. */
  getCountryList(): Observable<CountryListEntry[]> {
    return defer(() => {
      const language = this.language.getCurrentLanguage();
      if (this.held?.language === language) return of(this.held.countries);
      return this.records.ask('masters/countrycodes', {}, expects.bare<CountryListEntry[]>(Array.isArray)).pipe(
        tap((countries) => (this.held = { language, countries })),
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
