import { couldBePhoneNumber } from '../../shared/inputs/phone-number';

let rules: typeof import('libphonenumber-js/max') | undefined;

/**
 * The rules for every kind of number: a family doctor has a landline. They weigh twice those for mobile numbers, which
 * sign-in uses, so only a form that asks for a number fetches them. Nothing when they can't be fetched.
 */
export const loadPhoneRules = () =>
  import('libphonenumber-js/max').then((loaded) => (rules = loaded)).catch(() => undefined);

/** For a number with its dial code. Without the rules the server has the last word. */
export function isPhoneNumber(text: string): boolean {
  return couldBePhoneNumber(text) && (rules?.isValidPhoneNumber(text) ?? text.startsWith('+'));
}
