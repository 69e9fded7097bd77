import { latinDigits } from '../../core/util/latin-digits';

/** Those for mobile numbers. Too heavy for the start. Nothing when they can't be fetched. */
export const loadNumberRules = () => import('libphonenumber-js/mobile').catch(() => undefined);

/** What can be told without the rules. */
export function couldBePhoneNumber(text: string): boolean {
  return text.length >= 5 && !/[a-z]/i.test(text);
}

/** For an international number such as "+966 512345678". Without the rules the server has the last word. */
export async function checkIfPhoneNumber(text: string | null | undefined): Promise<boolean> {
  if (!text || !couldBePhoneNumber(text)) return false;
  const rules = await loadNumberRules();
  return rules?.isValidPhoneNumber(text) ?? text.trim().startsWith('+');
}

/** A typed or pasted number as the server knows it, without what only groups its digits. */
export function plainNumber(text: string): string {
  return latinDigits(text).replace(/[\s().-]/g, '');
}
