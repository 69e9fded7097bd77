/**
 * An Arabic keyboard has digits, a decimal and a thousands sign of its own, which no server reads; nor does any read the
 * unseen marks that a number copied from a phone's contacts brings along.
 */
export function latinDigits(text: string): string {
  return text
    .replace(/[\u0660-\u0669\u06f0-\u06f9]/g, (digit) => String(digit.charCodeAt(0) % 16))
    .replace(/\u066b/g, '.')
    .replace(/[\u066c\u061c\u200e\u200f\u202a-\u202e\u2066-\u2069]/g, '');
}
