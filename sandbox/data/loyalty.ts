import type { LoyaltyCoupon } from '../../src/app/core/flows/charge.types.ts';
import { localized, type Text } from '../text.ts';

/** A member of the loyalty programme. */
export interface Member {
  points: number;
  /** How many of them are lost at the end of the month. */
  expiring: number;
  coupons: LoyaltyCoupon[];
}

/** By person id. */
export function createMembers(): Map<string, Member> {
  const coupons = [
    coupon('DV-30417', 30, { en: 'Welcome coupon', ar: 'قسيمة الترحيب' }),
    coupon('DV-50288', 50, { en: 'Family visits', ar: 'زيارات العائلة' }),
    coupon('DV-40956', 40, { en: 'Any clinic', ar: 'جميع العيادات' }),
    {
      ...coupon('DV-70110', 50, { en: 'Full check-up: 10 % off first', ar: 'الفحص الشامل: خصم ١٠٪ أولًا' }),
      wellnessCouponInfo: { code: 'FULLCHECK', discount: 10 },
    },
  ];
  return new Map([['P1001', { points: 1200, expiring: 200, coupons }]]);
}

/** Promo codes, and what each takes off the fee before VAT. */
export const PROMO_CODES: Record<string, number> = { DAWN20: 20 };

function coupon(couponSequenceNo: string, cashDiscount: number, name: Text): LoyaltyCoupon {
  return { couponSequenceNo, cashDiscount, desc: localized(name), couponTitle: name.en };
}
