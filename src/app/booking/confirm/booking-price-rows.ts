import type { ChargeDetails } from '../../core/flows/booking-flow.types';
import type { PriceRow } from '../../visits/checkout/price-breakdown.component';
import { discountRow, promoRow } from '../../visits/checkout/price-rows';
import type { VatDetails } from '../../visits/price/price.types';

/** The lines of a new booking's price. `numeral` writes a number with the patient's digits. */
export function priceRows(
  charge: ChargeDetails,
  vat: VatDetails | undefined,
  numeral: (value: number) => string,
): (PriceRow | false)[] {
  const { insuranceDetails, discountAmount, discountPercentage } = charge;
  const fee = vat ? vat.baseServiceAmount || undefined : charge.payableAmount;
  return [
    !!insuranceDetails && { label: 'FINDDOC#CONFIRM#LABEL#CATEGORY', textKey: 'FINDDOC#CONFIRM#LABEL#INSURANCE' },
    !!insuranceDetails && {
      label: 'FINDDOC#CONFIRM#LABEL#INSURANCE_PROVIDER',
      text: insuranceDetails.payerGroupDesc ?? '',
    },
    fee !== undefined && { label: 'FINDDOC#CONFIRM#LABEL#TOTALFEE', amount: fee },
    discountAmount > 0 && {
      label: 'FINDDOC#CONFIRM#LABEL#DISCOUNT',
      tone: 'danger',
      ...(discountPercentage ? { text: `${numeral(discountPercentage)} %` } : { amount: discountAmount }),
    },
    promoRow('FINDDOC#CONFIRM#LABEL#PROMODISCOUNT', charge),
    discountRow('FINDDOC#CONFIRM#LABEL#COUPONDISCOUNT', charge.isCouponApplied, charge.couponDiscount),
    discountRow('FINDDOC#CONFIRM#LABEL#POINTSDISCOUNT', charge.isPointsApplied, charge.pointsDiscount, true),
    !!vat && { label: 'FINDDOC#CONFIRM#LABEL#VATAMT', amount: vat.vatDisplayAmount, tone: 'danger' },
    { label: 'FINDDOC#CONFIRM#LABEL#TOTALCHARGES', amount: charge.netPayable, total: true },
  ];
}
