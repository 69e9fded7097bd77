import type { PointsDerivative, PointsInfo } from '../price/discount.types';
import type { VatDetails } from '../price/price.types';

/** The price against which points are chosen. */
export interface PointsPrice {
  patientPayable: number;
  vat?: Partial<VatDetails>;
  /** The configured rounding. */
  fixDecimalPlaces: (amount: number) => number;
}

/** Points come off the amount before VAT, and the VAT is that of the rest. */
export function pointsDerivative(
  points: number | string,
  info: PointsInfo,
  { patientPayable, vat, fixDecimalPlaces }: PointsPrice,
): PointsDerivative {
  const { pointsMultiple, minIncrement, maxIncrement, allowedMultiple, expiryDetails } = info;
  const number = Number(points);
  const amount = fixDecimalPlaces(number / Number(pointsMultiple || NaN) || 0);
  const base = Number(vat?.baseServiceAmount) || undefined;
  const vatAmount = base === undefined ? 0 : fixDecimalPlaces(((base - amount) * vatPercent(base, vat)) / 100);
  return {
    points,
    valid: number >= Number(minIncrement) && number <= Number(maxIncrement) && !(number % Number(allowedMultiple || 1)),
    info,
    amount,
    vatAmount,
    balance: fixDecimalPlaces((base ?? patientPayable) - amount) + vatAmount,
    ...(expiryDetails?.value && { expiry_points: expiryDetails.value }),
  };
}

/** As the quote has it: it differs from country to country. */
function vatPercent(base: number, vat?: Partial<VatDetails>): number {
  const percent = Math.max(0, (Number(vat?.vatDisplayAmount ?? 0) / base) * 100 || 0);
  // Of 33.33 the VAT was rounded to 5.00, but it is 15 per cent.
  return Math.abs(percent - Math.round(percent)) < 0.1 ? Math.round(percent) : percent;
}
