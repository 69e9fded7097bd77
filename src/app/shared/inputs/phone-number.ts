/** Too heavy for the start. Nothing when it can't be fetched. */
export const loadNumberRules = () => import('libphonenumber-js/mobile').catch(() => undefined);

/** What can be told without the rules. */
export function couldBePhoneNumber(text: string): boolean {
  return text.length >= 5 && !/[a-z]/i.test(text);
}

/** For an international number such as "+966 512345678". */
export async function checkIfPhoneNumber(text: string | null | undefined): Promise<boolean> {
  if (!text || !couldBePhoneNumber(text)) return false;
  // Without the rules the server has the last word.
  return (await loadNumberRules())?.isValidPhoneNumber(text) ?? true;
}

/** An Arabic keyboard types digits of its own, which the server doesn't read. */
export function latinDigits(text: string): string {
  return text.replace(/[\u0660-\u0669\u06f0-\u06f9]/g, (digit) => String(digit.charCodeAt(0) % 16));
}

/** A typed or pasted number as the server knows it, without what only groups its digits. */
export function plainNumber(text: string): string {
  return latinDigits(text).replace(/[\s().-]/g, '');
}
