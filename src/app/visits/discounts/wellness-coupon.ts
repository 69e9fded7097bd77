import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { BookingSelections } from '../../core/flows/booking-flow.types';
import type { LoyaltyCoupon } from '../../core/flows/charge.types';
import { DiscountApiService } from '../price/discount-api.service';
import type { CouponPackage } from '../price/loyalty.service';
import type { AppliedCoupons, PromoResult } from '../price/price.types';
import { burnCoupons, isWellnessCoupon, selectCoupon, type Burn } from './coupon-burn';
import { CouponList } from './coupon-list';
import { discountedVisit } from './discounted-visit';

/** The checkout whose price the coupon changes. */
export interface WellnessHost {
  patientPayable: number;
  selections?: BookingSelections;
  chargeStr?: unknown;
  host?: CouponPackage;
  selectedServices?: unknown;
}

export function appliedCoupons(
  { selectedCoupons, couponDiscount }: Burn,
  additionalDiscount?: PromoResult,
): AppliedCoupons {
  return { appliedcouponcodedtls: selectedCoupons, value: couponDiscount, additionalDiscount };
}

/** A coupon that belongs to one health package. The server works out what some of them do to the price. */
@Injectable({ providedIn: 'root' })
export class WellnessCoupon {
  private readonly api = inject(DiscountApiService);
  private readonly list = inject(CouponList);

  /** The package's own coupon, applied. Nothing when there is none, nothing is left to pay, or a request fails. */
  async chooseCouponForAutoApply(checkout: WellnessHost): Promise<AppliedCoupons | undefined> {
    const { patientPayable, host } = checkout;
    const code = host?.package?.code;
    try {
      const coupons = await firstValueFrom(this.list.getCouponDetails('AUTOAPPLY', host));
      const coupon = coupons.find((each) => isWellnessCoupon(each, code));
      const burn = coupon && selectCoupon(burnCoupons(coupons, patientPayable), coupon, patientPayable, code);
      if (!burn?.selectedCoupons.length) return undefined;
      return appliedCoupons(burn, await this.recalculateVat(burn.selectedCoupons[0], checkout));
    } catch {
      return undefined;
    }
  }

  /** What the server makes of the price; nothing for a coupon that takes off its face value. */
  async recalculateVat(coupon: LoyaltyCoupon, checkout: WellnessHost): Promise<PromoResult | undefined> {
    if (!(Number(coupon.wellnessCouponInfo?.discount) > 0)) return undefined;
    const { selections, chargeStr, selectedServices, host } = checkout;
    const charge = host?.payable ?? checkout.patientPayable;
    const { STATUS, data } = await firstValueFrom(
      this.api.validatePromoCode({
        ...discountedVisit(selections, chargeStr, selectedServices),
        applicablePromoCodeDtls: null,
        promoInfo: null,
        appliedPromoCodeDtls: null,
        selectedPromoCodes: null,
        serviceCharge: charge,
        netServiceCharge: charge,
        cartValue: charge,
        applyDiscountYn: 'Y',
        wellnessCouponInfo: coupon.wellnessCouponInfo,
        isBackgroundProcess: true,
        isToastBlock: true,
      }),
    );
    if (STATUS !== 'SUCCESS') throw new Error('The coupon was not applied.');
    return data;
  }
}
