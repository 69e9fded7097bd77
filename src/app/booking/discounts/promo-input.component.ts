import { Component, input, output } from '@angular/core';

import type { BookingSelections, ChargeDetails } from '../../core/flows/booking-flow.types';
import type { DiscountEvent, DiscountProgress } from '../data/discount.types';
import type { PromoResult, VatDetails } from '../data/price.types';

/** A promo code or loyalty points for a checkout. It shows as applied only what the checkout's price has. */
@Component({
  selector: 'app-promo-input',
  template: ``,
})
export class PromoInputComponent {
  /** The checkout's price record. */
  readonly price = input<Partial<ChargeDetails>>();
  /** What the server works out the discount from. */
  readonly patientPayable = input<number>();
  readonly selections = input<BookingSelections>();
  readonly selectedServices = input<unknown>();
  readonly discountDetails = input<ChargeDetails['discountDetails']>();
  readonly isEnablePromo = input(false);
  readonly isEnablePoints = input(false);
  readonly parsedChargeInfo = input<VatDetails>();
  /** The checkout is busy, or a payment's outcome is unknown. */
  readonly parentApplyingCode = input(false);
  /** A general discount leaves no room for a code or points. */
  readonly isDiscountApplied = input(false);

  readonly appliedDiscount = output<DiscountEvent<PromoResult>>();
  readonly applyingDiscount = output<DiscountProgress>();
}
