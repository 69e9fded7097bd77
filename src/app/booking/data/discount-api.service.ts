import type { HttpErrorResponse } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { catchError, of, switchMap, throwError } from 'rxjs';
import type { Observable } from 'rxjs';
import type { ApiResponse } from '../../core/http/api-response.types';
import { withEmptyError } from '../../core/http/empty-error';
import { SessionStore } from '../../core/session/session.store';
import type { PointsInfo, PromoApplyResult, PromoOffers } from './discount.types';
import { injectWithPerson } from './person-fields';
import { isSuccess } from '../../core/http/reply';
import { PlatformApi } from '../../core/http/platform-api';
import { RecordsApi } from '../../core/http/records-api';

/** Promo codes, coupons and loyalty points. Failures carry nothing unless an operation says so. */
@Injectable({ providedIn: 'root' })
export class DiscountApiService {
  private readonly platform = inject(PlatformApi);
  private readonly records = inject(RecordsApi);
  private readonly session = inject(SessionStore);
  private readonly withPerson = injectWithPerson();

  getPromo(params: object): Observable<ApiResponse<PromoOffers>> {
    return this.platform.post<PromoOffers>('/persons/getPromoCodes', this.withPerson(params)).pipe(withEmptyError());
  }

  validatePromoCode(params: object): Observable<PromoApplyResult> {
    return this.platform
      .post<PromoApplyResult['data']>('/persons/applyPromoCode', this.withPerson(params))
      .pipe(withEmptyError());
  }

  /** A failure carries its body, which may ask for a prompt. */
  getCoupons(params: object): Observable<ApiResponse<object[]>> {
    return this.records
      .post<object[]>('coupon/getCoupons', params)
      .pipe(catchError((failure: HttpErrorResponse) => throwError((): unknown => failure.error)));
  }

  /** A reply that is no success counts as a failure, whatever it brings. */
  getPointsInfo(params: object): Observable<PointsInfo> {
    const body = { ...params, personId: this.session.getPersonId() };
    return this.records.post<PointsInfo>('coupon/getPointsInfo', body).pipe(
      switchMap((reply) => (isSuccess(reply) ? of(reply.data) : throwError(() => reply))),
      withEmptyError(),
    );
  }
}
