import { InjectionToken } from '@angular/core';
import type { Observable } from 'rxjs';

import type { CountryListEntry } from './input.types';

/** `getCountryList`: the records server's country list. Requests lie above the inputs, so the app hands it in. */
export const GET_COUNTRY_LIST = new InjectionToken<() => Observable<CountryListEntry[]>>('getCountryList');
