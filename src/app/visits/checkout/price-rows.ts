import type { ChargeDetails } from '../../core/flows/charge.types';
import type { VatDetails } from '../price/price.types';
import type { PriceRow } from './price-breakdown.component';

/** What is taken off; none unless it is. `minus` puts the sign before it. */
export function discountRow(label: string, applied = false, amount = 0, minus = false): PriceRow | false {
  return applied && amount > 0 && { label, amount, minus, tone: 'danger' };
}

/** What a code takes off, or a general discount where the checkout has no line of its own for it. */
export function promoRow(label: string, charge: Partial<ChargeDetails>): PriceRow | false {
  return discountRow(label, charge.isPromoApplied || charge.isGeneralDiscountApplied, charge.promoDiscount);
}

/** The lines of a price for services: a package's, a clinic's, or those of an emergency. */
export function servicesPriceRows(charge: Partial<ChargeDetails>, vat: VatDetails | undefined): (PriceRow | false)[] {
  const { discountedPayable, additionalCharge = 0, isCouponApplied, couponDiscount } = charge;
  const hasCode = charge.isPromoApplied && !charge.isGeneralDiscountApplied;
  return [
    { label: 'HEALTH_PKG_CRM#LABEL#PAYMENT#SRVCHARGE', amount: vat?.baseServiceAmount ?? charge.payableAmount },
    discountRow('HEALTH_PKG_CRM#LABEL#PAYMENT#PROMO', hasCode, charge.promoDiscount, true),
    discountRow('HEALTH_PKG_CRM#LABEL#PAYMENT#POINTS', charge.isPointsApplied, charge.pointsDiscount, true),
    discountRow('HEALTH_PKG_CRM#LABEL#PAYMENT#GENERAL', charge.isGeneralDiscountApplied, charge.generalDiscount, true),
    { label: 'HEALTH_PKG_CRM#LABEL#PAYMENT#VATAMOUNT', amount: vat?.vatDisplayAmount ?? 0, tone: 'danger' },
    { label: 'HEALTH_PKG_CRM#LABEL#PAYMENT#NETTOTAL', amount: discountedPayable },
    additionalCharge > 0 && { label: 'HEALTH_PKG_CRM#LABEL#PAYMENT#HOMECARESRVCHARGE', amount: additionalCharge },
    !!isCouponApplied && { label: 'HEALTH_PKG_CRM#LABEL#PAYMENT#COUPON', amount: couponDiscount, tone: 'danger' },
    { label: 'HEALTH_PKG_CRM#LABEL#PAYMENT#PAYABLE', amount: charge.netPayable, total: true },
  ];
}
