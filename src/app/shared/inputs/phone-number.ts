import { latinDigits } from '../../core/util/latin-digits';

type NumberRules = typeof import('libphonenumber-js/mobile');

let rules: NumberRules | undefined;

/** Too heavy for the start. Nothing when it can't be fetched. */
export const loadNumberRules = (): Promise<NumberRules | undefined> =>
  import('libphonenumber-js/mobile').then((loaded) => (rules = loaded)).catch(() => undefined);

/** What can be told without the rules. */
export function couldBePhoneNumber(text: string): boolean {
  return text.length >= 5 && !/[a-z]/i.test(text);
}

/** For an international number such as "+966 512345678". */
export async function checkIfPhoneNumber(text: string | null | undefined): Promise<boolean> {
  if (!text || !couldBePhoneNumber(text)) return false;
  await loadNumberRules();
  return isPhoneNumber(text);
}

/** The same at once, for whoever has had the rules fetched. Without them the server has the last word. */
export function isPhoneNumber(text: string): boolean {
  return couldBePhoneNumber(text) && (rules?.isValidPhoneNumber(text) ?? text.trim().startsWith('+'));
}

/** A typed or pasted number as the server knows it, without what only groups its digits. */
export function plainNumber(text: string): string {
  return latinDigits(text).replace(/[\s().-]/g, '');
}
