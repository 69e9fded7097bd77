import { InjectionToken } from '@angular/core';
import type { Observable } from 'rxjs';

export interface CountryListEntry {
  countryCode: string;
  countryDesc?: string;
  /** Code of the nationality. */
  code?: string;
  /** "true" on the country of a patient whose nationality isn't known. */
  isDefault?: string;
}

/** `getCountryList`: the records server's country list. The app hands it in; the gallery has a list of its own. */
export const GET_COUNTRY_LIST = new InjectionToken<() => Observable<CountryListEntry[]>>('getCountryList');
