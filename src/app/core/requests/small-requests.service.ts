import { Injectable, inject } from '@angular/core';
import { catchError, of } from 'rxjs';
import type { Observable } from 'rxjs';
import type { ApiResponse } from '../http/api-response.types';
import { orNothing, withEmptyError } from '../http/empty-error';
import { PlatformApi } from '../http/platform-api';
import { expects } from '../http/expects';
import { LanguageService } from '../language/language.service';
import { SessionStore } from '../session/session.store';

export interface NpsRatingCheck {
  showRating?: boolean;
  options?: { minRatingMandaroty?: unknown; [field: string]: unknown };
}

/** Requests of a single line that pages of several features share. */
@Injectable({ providedIn: 'root' })
export class SmallRequestsService {
  private readonly api = inject(PlatformApi);
  private readonly session = inject(SessionStore);
  private readonly language = inject(LanguageService);

  /** Services that wait for the patients' action; an empty list of patients needs no request. */
  getAwaitingActionList<T>(
    params: { patientIds?: string[]; [field: string]: unknown },
    background: boolean,
  ): Observable<T[]> {
    if (params.patientIds?.length === 0) return of([]);
    const body = { personId: this.session.getPersonId(), isBackgroundProcess: background, ...params };
    return this.api.ask('/persons/getAwaitingActionList', body, expects.list<T>()).pipe(withEmptyError());
  }

  getListCode(domain: string): Observable<ApiResponse> {
    return this.api
      .ask('/masters/listCodes', { domain, isBackgroundProcess: true }, expects.whole(expects.list<unknown>()))
      .pipe(withEmptyError());
  }

  sos<T>(body: object): Observable<T> {
    return this.api.ask(
      '/services/sos',
      { ...body, localeCode: this.language.getCurrentLanguage() },
      expects.success<T>(),
    );
  }

  /** Whether to ask for a rating; a failure yields nothing. */
  showNpsRatingControl(): Observable<NpsRatingCheck> {
    const body = { source: 'ZIVID', personId: this.session.getPersonId() };
    return this.api.ask('/persons/checkNpsRating', body, expects.record<NpsRatingCheck>()).pipe(orNothing());
  }

  /** Null when the rating couldn't be stored. */
  storeNpsRating(action: string, values: unknown, options: unknown): Observable<unknown> {
    return this.api
      .ask('/persons/postNpsRating', { source: 'ZIVID', action, values, options }, expects.success())
      .pipe(catchError(() => of(null)));
  }
}
