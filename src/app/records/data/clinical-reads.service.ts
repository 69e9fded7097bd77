import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';

import type { FormTopic } from '../../forms/model/form.types';
import type { RequestFlags } from '../../core/http/api-response.types';
import { orNothing } from '../../core/http/empty-error';
import { expects } from '../../core/http/expects';
import { PlatformApi } from '../../core/http/platform-api';
import { RecordsApi } from '../../core/http/records-api';
import { SessionStore } from '../../core/session/session.store';

/** One encounter of a patient, as the records server lists it. */
export interface Visit {
  encounterId: string;
  patientId?: string;
  patientName?: string;
  patientClass?: string;
  facilityId?: string;
  /** These two are an identifier and a name, joined by "#". */
  practitionerId?: string;
  specialtyCode?: string;
  admissionType?: string;
  /** Begins "YYYY-MM-DD". */
  admnDate?: string;
}

/** A feedback form; a complete one has been given already. */
export interface FeedbackTemplate {
  isComplete?: boolean;
  feedbackForm?: { topics?: FormTopic[] };
}

/** What the hospital knows of a patient. */
@Injectable({ providedIn: 'root' })
export class ClinicalReadsService {
  private readonly platform = inject(PlatformApi);
  private readonly records = inject(RecordsApi);
  private readonly session = inject(SessionStore);

  /** Nothing on failure. */
  getVisitsForPatients(patientId: string, flags: RequestFlags = {}): Observable<Visit[]> {
    const request = { patientIds: [patientId], filter: { startDttm: null, endDttm: null }, ...flags };
    return this.records.ask('visits/getVisitsForPatients', request, expects.listOrBare<Visit>()).pipe(orNothing());
  }

  /** The feedback on a visit. Nothing on failure. */
  getFeedback(encounterId?: string, patientId?: string, patientClass?: string): Observable<FeedbackTemplate> {
    const personId = this.session.getPersonId();
    const request = { patientId, encounterId, patientClass, personId, templateType: 'FEEDBACK' };
    return this.platform.ask('/services/getFeedback', request, expects.record<FeedbackTemplate>()).pipe(orNothing());
  }
}
