import type { LoyaltyCoupon } from '../../core/flows/charge.types';
import { exact } from '../price/charge-details';

/** What the chosen coupons take off a price. */
export interface Burn {
  /** The whole list, with the chosen ones marked. */
  couponList: LoyaltyCoupon[];
  selectedCoupons: LoyaltyCoupon[];
  couponDiscount: number;
  /** What is left to pay. */
  balance: number;
}

/** `packageCode` is the code of the health package that is being bought, if any. */
export function isWellnessCoupon({ wellnessCouponInfo }: LoyaltyCoupon, packageCode?: string): boolean {
  return !!packageCode && wellnessCouponInfo?.code === packageCode;
}

/** A wellness coupon stands alone. With nothing left to pay a coupon can only be taken off. */
export function selectCoupon(burn: Burn, tapped: LoyaltyCoupon, payable: number, packageCode?: string): Burn {
  if (!burn.balance && !tapped.selected) return burn;
  const isWellness = isWellnessCoupon(tapped, packageCode);
  const chosen = burn.couponList.map((coupon) => {
    if (coupon.couponSequenceNo !== tapped.couponSequenceNo)
      return isWellness ? { ...coupon, selected: false } : coupon;
    const { isWellnessCoupon: _, ...rest } = coupon;
    return { ...rest, selected: !coupon.selected, ...(isWellness && { isWellnessCoupon: true }) };
  });
  return burnCoupons(chosen, payable);
}

/** In the order of the list, not of the taps. Nothing is rounded: a checkout rounds what it asks for. */
export function burnCoupons(coupons: LoyaltyCoupon[], payable: number): Burn {
  let couponDiscount = 0;
  const couponList = coupons.map((coupon) => {
    if (!coupon.selected) return coupon;
    const left = exact(payable - couponDiscount);
    // Those before it pay for all: it would be spent for nothing.
    if (left <= 0) return { ...coupon, selected: false };
    const couponBurnt = Math.max(0, Math.min(Number(coupon.cashDiscount) || 0, left));
    couponDiscount = exact(couponDiscount + couponBurnt);
    return { ...coupon, couponBurnt };
  });
  return {
    couponList,
    selectedCoupons: couponList.filter(({ selected }) => selected),
    couponDiscount,
    balance: exact(payable - couponDiscount),
  };
}
