import { Injectable, inject } from '@angular/core';
import { catchError, map, throwError } from 'rxjs';
import type { Observable } from 'rxjs';
import { withEmptyError } from '../../core/http/empty-error';
import { SessionStore } from '../../core/session/session.store';
import type { LoyaltyCoupon } from '../../core/flows/charge.types';
import type { PointsInfo, PromoApplyResult, PromoOffers } from './discount.types';
import { injectWithPerson } from '../appointments/person-fields';
import { PlatformApi } from '../../core/http/platform-api';
import { RecordsApi } from '../../core/http/records-api';
import { expects } from '../../core/http/expects';
import { readFailure } from '../../core/http/failure';

/** This reply names its status in upper case, unless the server does as everywhere else. The caller reads it. */
const PROMO_RESULT = expects.bare<PromoApplyResult & { status?: string }>(
  ({ STATUS, status, data }) => STATUS || (status === 'SUCCESS' && data),
);

/** Promo codes, coupons and loyalty points. Failures carry nothing unless an operation says so. */
@Injectable({ providedIn: 'root' })
export class DiscountApiService {
  private readonly platform = inject(PlatformApi);
  private readonly records = inject(RecordsApi);
  private readonly session = inject(SessionStore);
  private readonly withPerson = injectWithPerson();

  getPromo(params: object): Observable<PromoOffers> {
    return this.platform
      .ask('/persons/getPromoCodes', this.withPerson(params), expects.recordOrNone<PromoOffers>())
      .pipe(withEmptyError());
  }

  validatePromoCode(params: object): Observable<PromoApplyResult> {
    return this.platform.ask('/persons/applyPromoCode', this.withPerson(params), PROMO_RESULT).pipe(
      map(({ STATUS, status, ...reply }) => ({ ...reply, STATUS: (STATUS || status)?.toUpperCase() })),
      withEmptyError(),
    );
  }

  /** A failure carries its body, which may ask for a prompt. */
  getCoupons(params: object): Observable<LoyaltyCoupon[]> {
    return this.records
      .ask('coupon/getCoupons', params, expects.listOrNone<LoyaltyCoupon>())
      .pipe(catchError((failure: unknown) => throwError(() => readFailure(failure).body)));
  }

  getPointsInfo(params: object): Observable<PointsInfo> {
    const body = { ...params, personId: this.session.getPersonId() };
    return this.records.ask('coupon/getPointsInfo', body, expects.recordOrNone<PointsInfo>()).pipe(withEmptyError());
  }
}
