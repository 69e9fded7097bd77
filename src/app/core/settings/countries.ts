import { COUNTRY_LIST } from '../constants/countries';
import type { CountryEntry } from '../constants/countries';
import { environment } from '../environment';

export function getDefaultCountryDetailForSignIn(): CountryEntry | undefined {
  return COUNTRY_LIST.find(([, , dialCode]) => dialCode === environment.COUNTRY_CODE);
}

/** Several countries may share a dial code; an ISO code, when given, decides alone. */
export function getCountryObj(dialCode: string, isoCode: string | null = null): CountryEntry[] {
  return COUNTRY_LIST.filter(([, iso, code]) => (isoCode ? iso === isoCode : code === dialCode));
}
