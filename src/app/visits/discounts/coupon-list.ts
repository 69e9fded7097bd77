import { Injectable, inject } from '@angular/core';
import { tap, type Observable } from 'rxjs';
import type { LoyaltyCoupon } from '../../core/flows/charge.types';
import type { ApiErrorBody } from '../../core/http/api-response.types';
import { Prompts } from '../../shared/prompts/prompts';
import { LoyaltyService, type CouponPackage, type CouponSource } from '../price/loyalty.service';

/** The person's coupons. With some failures the server sends what to tell the patient, and whom to call. */
@Injectable({ providedIn: 'root' })
export class CouponList {
  private readonly loyalty = inject(LoyaltyService);
  private readonly prompts = inject(Prompts);

  getCouponDetails(source: CouponSource, host?: CouponPackage): Observable<LoyaltyCoupon[]> {
    return this.loyalty.getCoupons(source, host).pipe(tap({ error: (body) => this.showCouponError(body) }));
  }

  private showCouponError(body: ApiErrorBody | string | null | undefined): void {
    const info = typeof body === 'object' ? body?.errorInfo : undefined;
    if (info?.showModal) void this.prompts.open({ type: 'FETCHCOUPONERROR', errorInfo: info.data });
  }
}
