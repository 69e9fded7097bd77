import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';

import type { FormTopic } from '../../forms/model/form.types';
import type { RequestFlags } from '../../core/http/api-response.types';
import { orNothing } from '../../core/http/empty-error';
import { expects, isRecord } from '../../core/http/expects';
import { PlatformApi } from '../../core/http/platform-api';
import { RecordsApi } from '../../core/http/records-api';
import { SessionStore } from '../../core/session/session.store';
import type { LinkedPatient } from '../../core/session/session.types';
import { RecordRequest, idOf } from '../../core/requests/record-request';
import type {
  ClinicalHistory,
  ComponentResult,
  FlowsheetEntry,
  FlowsheetFilter,
  Observation,
  PatientTask,
  ResultHistoryRow,
  Visit,
  PastVisitInfo,
} from './records.types';

/** A feedback form; a complete one has been given already. */
export interface FeedbackTemplate {
  isComplete?: boolean;
  feedbackForm?: { topics?: FormTopic[] };
}

/** What the hospital knows of a patient. Unless it says otherwise, an operation yields nothing on failure. */
@Injectable({ providedIn: 'root' })
export class ClinicalReadsService {
  private readonly platform = inject(PlatformApi);
  private readonly records = inject(RecordsApi);
  private readonly session = inject(SessionStore);
  private readonly request = inject(RecordRequest);

  /** The past visits; with `limit` false all of them. */
  getVisitHistory(patient: LinkedPatient, limit: number | false): Observable<Visit[]> {
    const patientId = this.request.patientIds(patient);
    const body = { patientId, ...this.request.persons(patient), limit, isBackgroundProcess: true };
    return this.records.ask('visits/list', body, expects.recordOrNone<{ visits?: Visit[] }>('visits')).pipe(
      map((data) => data.visits ?? []),
      orNothing(),
    );
  }

  /** The recent visits, about which a doctor can be asked. */
  getVisitsForPatients(patientId: string, flags: RequestFlags = {}): Observable<Visit[]> {
    const request = { patientIds: [patientId], filter: { startDttm: null, endDttm: null }, ...flags };
    return this.records
      .ask('visits/getVisitsForPatients', request, expects.orBare(expects.listOrNone<Visit>()))
      .pipe(orNothing());
  }

  /** One visit, with what was found then. */
  getVisitsInfo(patientId: string, visitId: string, facilityId?: string): Observable<PastVisitInfo> {
    const body = { patientId, facilityId, visitId, options: { clinicalHistory: true }, isBackgroundProcess: true };
    const expected = expects.orBare(expects.recordOrNone<PastVisitInfo>(), isVisitInfo);
    return this.records.ask('visits/visitInfo', body, expected).pipe(orNothing());
  }

  getPatientSummary(patient: LinkedPatient): Observable<ClinicalHistory> {
    const body = { patientId: idOf(patient), personId: this.session.getPersonId(), isBackgroundProcess: true };
    return this.records.ask('visits/clinicalHistory', body, expects.recordOrNone<ClinicalHistory>()).pipe(orNothing());
  }

  /** Care tasks that are due from `from` to `to`, or whenever the server thinks fit. */
  getPatientTasks(
    patient: LinkedPatient,
    { from, to, limit }: { from: string | null; to: string | null; limit: number | false },
  ): Observable<PatientTask[]> {
    const patientIds = this.request.personIds(patient) ?? [idOf(patient)];
    const body = { from, to, patientIds, limit };
    return this.platform.ask('/activity/getPatientTasks', body, expects.listOrNone<PatientTask>()).pipe(
      map((tasks) => tasks.map(withDetails)),
      orNothing(),
    );
  }

  /** Vital signs. Fails when the request does. */
  getVitalsForPatient(patient: LinkedPatient): Observable<Observation[]> {
    const body = { patientId: idOf(patient), patientName: patient['patientName'], encounterId: null };
    return this.records
      .ask('visits/observations', body, expects.recordOrNone<{ Observations?: Observation[] }>('Observations'))
      .pipe(map((data) => data.Observations ?? []));
  }

  /** Fails when the request does. */
  getFlowsheet(patientId: string, filters: FlowsheetFilter): Observable<FlowsheetEntry[]> {
    return this.records.ask(
      'visits/getReportsForPatient',
      { patientId, encounterId: null, filters },
      expects.listOrNone<FlowsheetEntry>(),
    );
  }

  /** Earlier results, for a list of codes. Fails when the request does. */
  getEventHistory(patientId: string, eventCode: string[]): Observable<ComponentResult[]> {
    return this.records.ask(
      'visits/getReportComponentHistory',
      { patientId, eventCode },
      expects.listOrNone<ComponentResult>(),
    );
  }

  /** All that is stored of one result. Fails when the request does. */
  getPatientReportHistory(patientId: string, eventCode: string): Observable<ResultHistoryRow[]> {
    return this.records.ask(
      'visits/getReportComponentHistory',
      { patientId, eventCode },
      expects.listOrNone<ResultHistoryRow>(),
    );
  }

  /** The feedback on a visit; empty when none is wanted. */
  getFeedback(encounterId?: string, patientId?: string, patientClass?: string): Observable<FeedbackTemplate> {
    const personId = this.session.getPersonId();
    const request = { patientId, encounterId, patientClass, personId, templateType: 'FEEDBACK' };
    return this.platform
      .ask('/services/getFeedback', request, expects.recordOrNone<FeedbackTemplate>())
      .pipe(orNothing());
  }
}

function isVisitInfo(reply: unknown): boolean {
  return isRecord(reply) && (isRecord(reply['visit']) || isRecord(reply['clinicalHistory']));
}

function withDetails(task: PatientTask): PatientTask {
  const { taskDetails } = task;
  return taskDetails ? { ...task, task_code: taskDetails.task_code, task_desc: taskDetails.task_desc } : task;
}
