import type { LoyaltyCoupon, ParsedCharge } from '../../core/flows/charge.types';

type Amount = number | string;

/** The quote's VAT breakdown, with the amount that a checkout shows. */
export interface VatDetails extends ParsedCharge {
  vatDisplayAmount: string;
}

/** What the server makes of a promo code or of loyalty points. */
export interface PromoResult {
  /** What is left to pay; a result without it can't be used. */
  netservicecharge?: Amount;
  appliedpromocodedtls?: unknown[];
  calculatedDiscountAmt?: Amount;
  pointsApplied?: { amount?: Amount };
  netchargedtls?: { taxAmount?: Amount; taxExemptAmount?: Amount }[];
  vatAmount?: Amount;
  vTaxExemptAmount?: Amount;
  /** The services of a general discount, such as a wellness coupon's. */
  appliedDiscount?: unknown;
}

export interface AppliedCoupons {
  appliedcouponcodedtls?: LoyaltyCoupon[];
  /** What they take off together. */
  value: Amount;
  /** What the server makes of a wellness coupon. */
  additionalDiscount?: PromoResult;
}

/** The discounts that a booking or a payment spends; each list only beside a "Y". */
export interface DiscountMarks {
  isPromoCodeAppliedYn: 'Y' | 'N';
  isCouponAppliedYn: 'Y' | 'N';
  isPointsAppliedYn: 'Y' | 'N';
  appliedPromoCodes?: unknown[] | null;
  coupons?: unknown[] | null;
  appliedPoints?: unknown;
}
