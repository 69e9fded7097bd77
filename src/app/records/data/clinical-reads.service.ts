import { Injectable, inject } from '@angular/core';
import { type Observable, concatMap, map } from 'rxjs';

import type { FormTopic } from '../../forms/model/form.types';
import { SUMMARY_SECTIONS } from '../../core/constants/record-screens';
import type { RequestFlags } from '../../core/http/api-response.types';
import { orNothing } from '../../core/http/empty-error';
import { expects, isRecord } from '../../core/http/expects';
import { PlatformApi } from '../../core/http/platform-api';
import { RecordsApi } from '../../core/http/records-api';
import { JoinedReads, type PartsOf, whatIsKnown } from '../../core/requests/joined-reads';
import { RecordRequest, idOf } from '../../core/requests/record-request';
import { SessionStore } from '../../core/session/session.store';
import type { LinkedPatient } from '../../core/session/session.types';
import type {
  ClinicalEntry,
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
  isComplete?: boolean | string;
  feedbackForm?: { topics?: FormTopic[] };
}

/** An allergy, a diagnosis or a procedure, by the `attribute` of its section. */
export type Finding = ClinicalEntry & { attribute: string };

/**
 * What the hospitals know of a patient. Unless it says otherwise, an operation yields nothing on failure. Those that
 * give parts ask each hospital, and fail when nobody knows whether there is anything.
 */
@Injectable({ providedIn: 'root' })
export class ClinicalReadsService {
  private readonly platform = inject(PlatformApi);
  private readonly records = inject(RecordsApi);
  private readonly session = inject(SessionStore);
  private readonly request = inject(RecordRequest);
  private readonly joined = inject(JoinedReads);

  /** The past visits; with `limit` false all of them. */
  getVisitHistory(patient: LinkedPatient, limit: number | false): Observable<Visit[]> {
    const patientId = this.request.patientIds(patient);
    const body = { patientId, ...this.request.persons(patient), limit, isBackgroundProcess: true };
    return this.records.ask('visits/list', body, expects.recordOrNone<{ visits?: Visit[] }>('visits')).pipe(
      map((data) => this.request.withoutOthers(patient, data.visits ?? [])),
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

  getPatientSummary(patient: LinkedPatient): Observable<PartsOf<Finding>> {
    const personId = this.session.getPersonId();
    const ask = (patientId: string) => {
      const body = { patientId, personId, isBackgroundProcess: true };
      return this.records
        .ask('visits/clinicalHistory', body, expects.recordOrNone<ClinicalHistory>())
        .pipe(map(findingsIn));
    };
    return this.joined.ofEachId(patient, ask).pipe(concatMap(whatIsKnown));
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

  /** Vital signs. */
  getVitalsForPatient(patient: LinkedPatient): Observable<PartsOf<Observation>> {
    const expected = expects.recordOrNone<{ Observations?: Observation[] }>('Observations');
    return this.readings(patient, (patientId) => {
      const body = { patientId, patientName: patient['patientName'], encounterId: null };
      return this.records.ask('visits/observations', body, expected).pipe(map((data) => data.Observations ?? []));
    });
  }

  getFlowsheet(patient: LinkedPatient, filters: FlowsheetFilter): Observable<PartsOf<FlowsheetEntry>> {
    return this.readings(patient, (patientId) => {
      const body = { patientId, encounterId: null, filters };
      return this.records.ask('visits/getReportsForPatient', body, expects.listOrNone<FlowsheetEntry>());
    });
  }

  /** Earlier results, for a list of codes. They come without units, so only one hospital is asked. */
  getEventHistory(patientId: string, eventCode: string[]): Observable<ComponentResult[]> {
    return this.earlierResults(patientId, eventCode);
  }

  /** All that is stored of one result. */
  getPatientReportHistory(patient: LinkedPatient, eventCode: string): Observable<PartsOf<ResultHistoryRow>> {
    return this.readings(patient, (patientId) => this.earlierResults<ResultHistoryRow>(patientId, eventCode));
  }

  /** The feedback on a visit; empty when none is wanted. */
  getFeedback(encounterId?: string, patientId?: string, patientClass?: string): Observable<FeedbackTemplate> {
    const personId = this.session.getPersonId();
    const request = { patientId, encounterId, patientClass, personId, templateType: 'FEEDBACK' };
    return this.platform
      .ask('/services/getFeedback', request, expects.recordOrNone<FeedbackTemplate>())
      .pipe(orNothing());
  }

  private readings<T extends { under?: string }>(patient: LinkedPatient, ask: (patientId: string) => Observable<T[]>) {
    return this.joined.readingsOfEachId(patient, ask).pipe(concatMap(whatIsKnown));
  }

  private earlierResults<T>(patientId: string, eventCode: string | string[]): Observable<T[]> {
    return this.records.ask('visits/getReportComponentHistory', { patientId, eventCode }, expects.listOrNone<T>());
  }
}

/** With nothing but what is shown: hospitals may file the same allergy under numbers of their own. */
function findingsIn(history: ClinicalHistory): Finding[] {
  return SUMMARY_SECTIONS.flatMap(({ attribute }) =>
    (history[attribute] || []).map(({ recordedByName, problemDesc, onsetDate }) => ({
      attribute,
      problemDesc,
      // What one leaves out, another sends empty.
      recordedByName: recordedByName || undefined,
      onsetDate: onsetDate || undefined,
    })),
  );
}

function isVisitInfo(reply: unknown): boolean {
  return isRecord(reply) && (isRecord(reply['visit']) || isRecord(reply['clinicalHistory']));
}

function withDetails(task: PatientTask): PatientTask {
  const { taskDetails } = task;
  return taskDetails ? { ...task, task_code: taskDetails.task_code, task_desc: taskDetails.task_desc } : task;
}
