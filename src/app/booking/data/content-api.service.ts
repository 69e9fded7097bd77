import { Injectable, inject } from '@angular/core';
import { EMPTY, catchError } from 'rxjs';
import type { Observable } from 'rxjs';
import type { ApiResponse } from '../../core/http/api-response.types';
import { dataOrNothing } from '../../core/http/empty-error';
import type { ChatTranscript, Enquiry, FormQuery } from './content.types';
import { dataOrEmptyError, withEmptyListError } from '../../core/http/reply';
import { PlatformApi } from '../../core/http/platform-api';

/** Questionnaires, the chat of a past visit, and enquiries. */
@Injectable({ providedIn: 'root' })
export class ContentApiService {
  private readonly platform = inject(PlatformApi);

  /** Yields nothing on failure. */
  getFormContent(params: FormQuery): Observable<{ formContent?: object }> {
    return this.platform.post<{ formContent?: object }>('/services/getFormContent', params).pipe(dataOrNothing());
  }

  /** Yields the whole reply; nothing on failure. */
  saveFormContent(params: { status: 'COMP' | 'DRFT' }): Observable<ApiResponse> {
    return this.platform.post('/services/recordForm', params).pipe(catchError(() => EMPTY));
  }

  /** A failure carries an empty list. */
  getchatTranscript(params: object): Observable<ChatTranscript> {
    return this.platform
      .post<object[]>('/persons/getPatientAndPractitionerMessages', params)
      .pipe(withEmptyListError());
  }

  /** A failure carries nothing. */
  sendEnquiry(params: Enquiry): Observable<unknown> {
    return this.platform.post('/services/enquiry', params).pipe(dataOrEmptyError());
  }
}
