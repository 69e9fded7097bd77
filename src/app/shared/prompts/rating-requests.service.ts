import { Injectable, inject } from '@angular/core';
import { type Observable, catchError, of } from 'rxjs';

import { orNothing } from '../../core/http/empty-error';
import { expects } from '../../core/http/expects';
import { PlatformApi } from '../../core/http/platform-api';
import { SessionStore } from '../../core/session/session.store';

export interface NpsRatingCheck {
  showRating?: boolean;
  options?: { minRatingMandaroty?: unknown; [field: string]: unknown };
}

@Injectable({ providedIn: 'root' })
export class RatingRequests {
  private readonly api = inject(PlatformApi);
  private readonly session = inject(SessionStore);

  /** Whether to ask for a rating; a failure yields nothing. */
  showNpsRatingControl(): Observable<NpsRatingCheck> {
    const body = { source: 'ZIVID', personId: this.session.getPersonId() };
    return this.api.ask('/persons/checkNpsRating', body, expects.recordOrNone<NpsRatingCheck>()).pipe(orNothing());
  }

  /** Null when the rating couldn't be stored. */
  storeNpsRating(action: string, values: unknown, options: unknown): Observable<unknown> {
    return this.api
      .ask('/persons/postNpsRating', { source: 'ZIVID', action, values, options }, expects.success())
      .pipe(catchError(() => of(null)));
  }
}
