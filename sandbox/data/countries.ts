import type { Language } from '../text.ts';

/** The two-letter code of each country, and the code of its nationality. */
// prettier-ignore
const NATIONALITIES: Record<string, string> = {
  SA: 'SAU', AE: 'ARE', BD: 'BGD', BH: 'BHR', EG: 'EGY', FR: 'FRA', GB: 'GBR', ID: 'IDN', IN: 'IND', IQ: 'IRQ',
  JO: 'JOR', KW: 'KWT', LB: 'LBN', MA: 'MAR', OM: 'OMN', PH: 'PHL', PK: 'PAK', QA: 'QAT', SD: 'SDN', SY: 'SYR',
  TN: 'TUN', US: 'USA', YE: 'YEM',
};
const HOME = 'SA';

/** The home country first, the others by name. */
export function countries(language: Language) {
  const names = new Intl.DisplayNames(language, { type: 'region' });
  return Object.entries(NATIONALITIES)
    .map(([countryCode, code]) => ({
      code,
      countryCode,
      countryDesc: names.of(countryCode) ?? code,
      isDefault: String(countryCode === HOME),
    }))
    .sort(
      (one, other) =>
        Number(other.countryCode === HOME) - Number(one.countryCode === HOME) ||
        one.countryDesc.localeCompare(other.countryDesc, language),
    );
}
