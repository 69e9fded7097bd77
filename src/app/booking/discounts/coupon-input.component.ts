import { Component, input, output } from '@angular/core';

import type { BookingSelections, ChargeDetails } from '../../core/flows/booking-flow.types';
import type { DiscountEvent, DiscountProgress } from '../data/discount.types';
import type { AppliedCoupons } from '../data/price.types';

/** A health package's checkout, whose wellness coupon may be chosen by itself. */
export interface CouponPackage {
  isPackage?: boolean;
  package?: { code?: string; chargeStr?: string; _directiveRef?: { code?: string; directiveGroup?: string } };
  patient?: { uhid?: string };
}

/** Coupons for a checkout, or the way to the patient's own. It shows as applied only what the checkout's price has. */
@Component({
  selector: 'app-coupon-input',
  template: ``,
})
export class CouponInputComponent {
  readonly input = input('COUPON');
  readonly type = input<'SELECT' | 'VIEWONLY'>('SELECT');
  /** The checkout's price record. */
  readonly price = input<Partial<ChargeDetails>>();
  readonly selections = input<BookingSelections>();
  readonly discountDetails = input<ChargeDetails['discountDetails']>();
  /** What the coupons work against. */
  readonly netPayable = input<number>();
  readonly couponAdditionalParams = input<CouponPackage>();
  readonly selectedServices = input<unknown>();
  /** The checkout is busy, or a payment's outcome is unknown. */
  readonly isLocked = input(false);

  readonly couponApplied = output<DiscountEvent<AppliedCoupons>>();
  readonly applyingCoupon = output<DiscountProgress>();
}
