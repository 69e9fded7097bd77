import { Component, inject, input } from '@angular/core';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import type { BookingSelections, ChargeDetails } from '../../core/flows/booking-flow.types';
import type { SheetOptions, Sheets } from '../../core/ui/sheets';
import type { PriceRow } from '../checkout/price-breakdown.component';
import type { AppliedPoints } from '../price/discount.types';
import type { CouponPackage } from '../price/loyalty.service';
import type { AppliedCoupons, VatDetails } from '../price/price.types';
import { ChooseCouponsComponent } from './choose-coupons.component';
import { ChoosePointsComponent } from './choose-points.component';
import { MyCouponsComponent } from './my-coupons.component';
import { ReselectCouponsComponent } from './reselect-coupons.component';

export type CouponMode = 'COUPONNEW' | 'VIEWONLY' | 'POINTS' | 'RESELECT';

/** What an opener tells the modal; each mode reads its own few. */
export interface CouponModalInputs {
  type: CouponMode;
  selections?: BookingSelections;
  /** What the coupons or points work against. */
  patientPayable?: number;
  /** The most that points may pay for. */
  due?: number;
  discountDetails?: ChargeDetails['discountDetails'];
  couponAdditionalParams?: CouponPackage;
  selectedServices?: unknown;
  chargeStr?: string;
  parsedChargeInfo?: Partial<VatDetails>;
  /** The way to the patient's home, which points don't pay. */
  homeVisit?: PriceRow;
  appliedPoints?: AppliedPoints;
}

/** What the modal closes with once a choice is applied. */
export type CouponModalResult = { type: 'COUPON'; data: AppliedCoupons } | { type: 'POINTS'; data: AppliedPoints };

const SHEETS: Record<CouponMode, SheetOptions> = {
  COUPONNEW: { label: 'COUPON#MODAL#TITLE#CHOOSE', fill: true, dismissible: true },
  VIEWONLY: { label: 'COUPON#MODAL#TITLE#MYCOUPON', fill: true, dismissible: true },
  POINTS: { label: 'POINTS#MODAL#TITLE#APPLY', fill: true, dismissible: true },
  RESELECT: { label: 'COUPON#MODAL#TITLE#RESELECT', dismissible: true },
};

/** Answers nothing when the patient steps back. */
export function openCouponModal(sheets: Sheets, inputs: CouponModalInputs): Promise<CouponModalResult | undefined> {
  return sheets.open<CouponModalResult>(CouponModalComponent, inputs, SHEETS[inputs.type]);
}

/** The loyalty programme's coupons and points: to choose for a checkout, or to look at. */
@Component({
  selector: 'app-coupon-modal',
  imports: [ChooseCouponsComponent, ChoosePointsComponent, MyCouponsComponent, ReselectCouponsComponent],
  template: `
    @switch (type()) {
      @case ('POINTS') {
        <app-choose-points
          [patientPayable]="patientPayable()"
          [due]="due()"
          [chargeStr]="chargeStr()"
          [vat]="parsedChargeInfo()"
          [homeVisit]="homeVisit()"
          [applied]="appliedPoints()"
          (closed)="close($event && { type: 'POINTS', data: $event })"
        />
      }
      @case ('RESELECT') {
        <app-reselect-coupons (closed)="close()" />
      }
      @case ('VIEWONLY') {
        <app-my-coupons (closed)="close()" />
      }
      @default {
        <app-choose-coupons
          [patientPayable]="patientPayable()"
          [selections]="selections()"
          [chargeStr]="discountDetails()?.charge"
          [host]="couponAdditionalParams()"
          [selectedServices]="selectedServices()"
          (closed)="close($event && { type: 'COUPON', data: $event })"
        />
      }
    }
  `,
})
export class CouponModalComponent {
  readonly type = input.required<CouponMode>();
  readonly selections = input<BookingSelections>();
  readonly patientPayable = input(0);
  readonly due = input(0);
  readonly discountDetails = input<ChargeDetails['discountDetails']>();
  readonly couponAdditionalParams = input<CouponPackage>();
  readonly selectedServices = input<unknown>();
  readonly chargeStr = input<string>();
  readonly parsedChargeInfo = input<Partial<VatDetails>>();
  readonly homeVisit = input<PriceRow>();
  readonly appliedPoints = input<AppliedPoints>();

  private readonly sheet = inject(IonModalToken);

  protected close(result?: CouponModalResult): void {
    void this.sheet.dismiss(result);
  }
}
