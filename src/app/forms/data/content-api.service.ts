import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import type { ApiResponse } from '../../core/http/api-response.types';
import type { FormSubmission } from '../model/renderer.types';
import type { ChatMessage, ChatTranscript, Enquiry, FormQuery, Questionnaire, RecordedForm } from './content.types';
import { PlatformApi } from '../../core/http/platform-api';
import { expects } from '../../core/http/expects';
import { withEmptyListError, orNothing } from '../../core/http/empty-error';

/** Questionnaires, the chat of a past visit, and enquiries. */
@Injectable({ providedIn: 'root' })
export class ContentApiService {
  private readonly platform = inject(PlatformApi);

  /** Yields nothing on failure, and an empty record when there is none. */
  getFormContent(params: FormQuery): Observable<Questionnaire> {
    return this.platform
      .ask('/services/getFormContent', params, expects.recordOrNone<Questionnaire>())
      .pipe(orNothing());
  }

  /** Yields the whole reply. */
  saveFormContent(form: FormSubmission): Observable<ApiResponse<RecordedForm | undefined>> {
    return this.platform.ask('/services/recordForm', form, expects.whole(expects.success<RecordedForm | undefined>()));
  }

  /** Without `data` nobody wrote anything. A failure carries an empty list. */
  getchatTranscript(params: object): Observable<ChatTranscript> {
    return this.platform
      .ask('/persons/getPatientAndPractitionerMessages', params, expects.whole(expects.listOrNone<ChatMessage>()))
      .pipe(withEmptyListError());
  }

  sendEnquiry(params: Enquiry): Observable<unknown> {
    return this.platform.ask('/services/enquiry', params, expects.unread());
  }
}
