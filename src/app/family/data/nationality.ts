import type { CountryEntry } from '../../core/constants/countries';
import type { CountryListEntry } from '../../core/requests/country-list.token';
import { getCountryObj } from '../../core/settings/countries';
import { textOf } from '../../shared/inputs/entries';

/** By the country's two letters, else by the hospital's own code, which may look like another country's letters. */
export function countryOfNationality(
  nationality: unknown,
  countries: readonly CountryListEntry[],
): CountryEntry | undefined {
  const byLetters = (letters: string) => (letters ? getCountryObj('', letters.toLowerCase()).at(0) : undefined);
  const named = textOf(nationality);
  return byLetters(named) ?? byLetters(countries.find(({ code }) => code && code === named)?.countryCode ?? '');
}
