export type RoundingMode = string;

/**
 * Mode "T" cuts the amount to the given number of decimals; any other mode rounds to two, halves upwards.
 * No amount (zero, also as text, null, empty text) is the number 0 in either kind; a missing one is not a number.
 */
export function fixDecimalPlaces(
  value: unknown,
  kind?: 'number',
  mode?: RoundingMode,
  decimals?: number | string,
): number;
export function fixDecimalPlaces(
  value: unknown,
  kind: 'number' | 'string',
  mode?: RoundingMode,
  decimals?: number | string,
): number | string;
export function fixDecimalPlaces(
  value: unknown,
  kind: 'number' | 'string' = 'number',
  mode: RoundingMode = 'T',
  decimals: number | string = 2,
): number | string {
  const amount = Number(value);
  if (!Number.isFinite(amount)) return NaN;
  if (!amount) return 0;
  const text = mode === 'T' ? cut(amount, Number(decimals)) : roundToTwo(amount);
  return kind === 'string' ? text : Number(text);
}

/**
 * As a patient reads it, zero too: with two decimals, and the third where the amount has one, as in Kuwait. A caller may
 * ask for another number of them; -1 doesn't. What is no number stays as it came.
 */
export function writtenAmount(amount: unknown, decimals = -1): string {
  const places = decimals < 0 ? 3 : decimals;
  const value = fixDecimalPlaces(amount, 'string', 'T', places);
  if (Number.isNaN(value)) return String(amount);
  const text = typeof value === 'string' ? value : value.toFixed(places);
  return decimals < 0 ? text.replace(/0$/, '') : text;
}

/** Written with one digit more than asked, so that 12.3996 becomes 12.40 and not 12.39. */
function cut(amount: number, decimals: number): string {
  return amount
    .toFixed(decimals + 1)
    .slice(0, -1)
    .replace(/\.$/, '');
}

function roundToTwo(amount: number): string {
  // 1.005 * 100 is 100.49999999999999; fifteen digits bring back the half.
  const hundredths = Math.round(Number((amount * 100).toPrecision(15)));
  return (hundredths / 100).toFixed(2);
}
