import { Injectable, inject } from '@angular/core';
import { map, of, type Observable } from 'rxjs';
import type { LoyaltyCoupon } from '../../core/flows/charge.types';
import { SessionStore } from '../../core/session/session.store';
import { DiscountApiService } from './discount-api.service';
import type { PointsInfo } from './discount.types';

/** Which choice a list of coupons is for. */
export type CouponSource = 'COUPONNEW' | 'VIEWONLY' | 'AUTOAPPLY';

/** A health package's checkout, whose wellness coupon may be chosen by itself. */
export interface CouponPackage {
  isPackage?: boolean;
  package?: { code?: string; chargeStr?: string; _directiveRef?: { code?: string; directiveGroup?: string } };
  patient?: { uhid?: string };
  /** What the package costs without any discount, and without the way to the patient's home. */
  payable?: number;
}

export interface PointsQuestion {
  /** The whole family's. */
  getFamilyPoints: boolean;
  /** What the points are to pay for. */
  patientPayable?: number;
  chargeStr?: string;
}

/** The signed-in person's points and coupons. */
@Injectable({ providedIn: 'root' })
export class LoyaltyService {
  private readonly api = inject(DiscountApiService);
  private readonly session = inject(SessionStore);

  getPointsInfo({ getFamilyPoints, patientPayable, chargeStr }: PointsQuestion): Observable<PointsInfo> {
    return this.api.getPointsInfo({
      loyaltyId: this.session.getloyaltyId(),
      patientPayable: patientPayable || null,
      isBackgroundProcess: true,
      ...this.phone(),
      getFamilyPoints,
      chargeStr: chargeStr ?? null,
    });
  }

  /** Coupons belong to the external identity: without one there are none. A failure carries its body. */
  getCoupons(source: CouponSource, host?: CouponPackage): Observable<LoyaltyCoupon[]> {
    const loyaltyId = this.session.getloyaltyId();
    if (!loyaltyId) return of([]);
    const request = {
      loyaltyId,
      isBackgroundProcess: true,
      isPackage: host?.isPackage ?? false,
      package: this.packageOf(host),
      source,
    };
    return this.api.getCoupons(request).pipe(map((coupons) => coupons.map((coupon) => ({ ...coupon, loyaltyId }))));
  }

  private packageOf(host?: CouponPackage): object | null {
    if (!host?.package) return null;
    const { code, chargeStr, _directiveRef: directive } = host.package;
    return {
      code,
      chargeStr,
      directiveCode: directive?.code,
      directiveGroup: directive?.directiveGroup,
      patientId: host.patient?.uhid,
      ...this.phone(),
    };
  }

  private phone() {
    return { mobileNo: this.session.getPersonMobile(), countryCode: this.session.getPersonCountryCode() };
  }
}
