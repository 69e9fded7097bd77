import { getDefaultCountryDetailForSignIn } from '../../../core/settings/countries';
import type { CountryRow, MobileNumberValue } from '../input.types';

export function isMobileNumber(value: unknown): value is MobileNumberValue {
  return typeof value === 'object' && value !== null && 'mobileNumber' in value;
}

/** The value itself where nothing is missing. */
export function completeMobileNumber(value: unknown): MobileNumberValue {
  const { countryCode, mobileNumber } = (value || {}) as { countryCode?: CountryRow; mobileNumber?: string };
  if (countryCode && typeof mobileNumber === 'string') return value as MobileNumberValue;
  return { countryCode: countryCode || getDefaultCountryDetailForSignIn(), mobileNumber: mobileNumber || '' };
}
