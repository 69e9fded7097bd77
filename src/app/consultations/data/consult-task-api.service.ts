import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';

import type { PatientRestriction } from '../../visits/appointments/booking.types';
import type { FormPatient, NoteContent } from '../../forms/model/form.types';
import type { ApiResponse, RequestFlags } from '../../core/http/api-response.types';
import { expects } from '../../core/http/expects';
import { PlatformApi } from '../../core/http/platform-api';

export interface TaskReference extends RequestFlags {
  facilityId?: string;
  taskGroup: string;
  taskId: number;
}

/** What was asked for with a workflow event; of a conversation the opening message. */
export interface WorkflowRequest {
  conceptCode?: string;
  noteCode?: string;
  noteContent?: NoteContent;
}

export interface WorkflowEvent {
  eventAccnNo: number;
  eventDtlAccnNo?: number;
  facilityId?: string;
  patientId?: string;
  vxencounterId?: number;
  directiveCode?: string;
  requestedDateTime?: string;
  events?: WorkflowRequest[];
}

export interface WorkflowTask {
  taskCode?: string;
  taskId?: number | string;
  /** "NOT_ASSIGNED": nobody holds it. */
  taskState?: string;
  specialtyDetails?: { specialtyCode?: string; specialtyDesc?: string };
  taskSeqNo?: number;
  taskdetailacsnno?: number;
  facilityId?: string;
  patientId?: string;
  encSeq?: number;
  currentStatus?: string;
  /** The statuses that complete it, joined by "#". */
  statusOnCompletion?: string;
  /** "H" is the patient's, "P" a practitioner's. */
  assignmentType?: string;
  assignedTo?: string;
  assignedTeamId?: string;
  createdDttm?: string;
  noteCode?: string;
  noteContent?: NoteContent;
}

export interface TaskGroupInfo {
  eventInfo: WorkflowEvent;
  patientInfo?: FormPatient;
  taskGroup?: { tasks?: WorkflowTask[] };
}

/** The request for a doctor that a recorded form has begun. */
export interface ConsultEventInfo {
  event_ascn_no: string;
  concept_code: string;
  patient_id: string;
  facility_id: string;
  task_group_code: string;
  task_ascn_no: string;
  /** By then a doctor must have taken it. */
  task_due_date_time: string;
  entity?: string;
}

export interface ConsultFormSubmission {
  status: 'COMP';
  patientId: string;
  facilityId: string;
  directiveCode: string;
  directiveControls?: unknown;
  conceptCode: string;
  form: { clinicalNote: null; topicOutcomes: null; outcomes: null };
  personId: string | null;
  specialityCode?: string;
  selectedConcept: OnspotConcept;
  /** True: any doctor of the speciality will do. */
  isSpecificSpecConsultation?: boolean;
}

/** `code` "PA-ONSPOT": nothing has begun, since the patient's own doctor isn't free. */
export interface RecordedConsultForm {
  code?: string;
  tasksList?: ConsultEventInfo[];
}

export interface OnspotConcept {
  id: string;
  /** Times are "HH:mm". */
  concept_controls?: { controls?: { timeFrom?: string; timeTo?: string; charge?: number | string } };
  [field: string]: unknown;
}

export interface OnspotDirective {
  facilityId?: string;
  directiveControls?: unknown;
  selectedConcepts?: OnspotConcept[];
}

/** Whom the service doesn't take. */
export interface ConceptRestriction {
  check?: boolean;
  patients?: PatientRestriction[];
}

export interface ConceptQuery {
  directiveCode: string;
  facilityId?: string;
  speciality?: object;
  checkGenderRestriction: true;
  patientIds: string[];
}

export interface TeamStatusRow {
  /** "AVAILABLE", "BUSY" or "INCONSULTATION". */
  status?: { type?: string };
  recorded_dttm?: string;
  /** What the numbers of doctors are compared with; the first row's counts. */
  count?: number;
}

export interface TaskStatus {
  taskCode?: string;
  assignedTo?: string;
}

export interface CancelledConsultEvent extends RequestFlags {
  eventId: string;
  conceptCode: string;
  ioChart: false;
  note: false;
  patientId: string;
}

const RECORDED = expects.data<RecordedConsultForm>((form) => form?.code === 'PA-ONSPOT' || form?.tasksList?.length);

/** The workflow tasks behind consultations and messages. Every operation fails when its request does. */
@Injectable({ providedIn: 'root' })
export class ConsultTaskApiService {
  private readonly api = inject(PlatformApi);

  /** Yields the whole reply. */
  getTaskInfo(task: TaskReference): Observable<TaskGroupInfo> {
    return this.api.ask(
      '/persons/getTaskInfo',
      task,
      expects.bare<TaskGroupInfo>(({ eventInfo, taskGroup }) => eventInfo ?? taskGroup),
    );
  }

  /** What a service offers, and which patients it doesn't take. */
  getConceptDetails(
    query: ConceptQuery,
  ): Observable<ApiResponse<OnspotDirective> & { restriction?: ConceptRestriction }> {
    return this.api.ask(
      '/services/getConceptDetailsForDirective',
      query,
      expects.whole(expects.recordOrNone<OnspotDirective>()),
    );
  }

  getTeamStatus(query: {
    facilityId: string;
    directiveCode: string;
    conceptCode: string;
    specialityCode: string | null;
  }): Observable<TeamStatusRow[]> {
    return this.api.ask('/persons/getTeamStatusForConcept', query, expects.listOrNone<TeamStatusRow>());
  }

  /** Begins a request for a doctor of a speciality. */
  saveFormForOnspot(form: ConsultFormSubmission): Observable<RecordedConsultForm> {
    return this.api.ask('/services/recordFormForOnspot', form, RECORDED);
  }

  /** Begins a request for a doctor where no speciality is asked for. */
  saveForm(form: ConsultFormSubmission): Observable<RecordedConsultForm> {
    return this.api.ask('/services/recordForm', form, RECORDED);
  }

  /** Yields the whole reply. */
  getTaskStatusForVC(task: TaskReference): Observable<TaskStatus> {
    return this.api.ask(
      '/workflow/getTaskStatusForVC',
      task,
      expects.bare<TaskStatus>(({ taskCode }) => taskCode),
    );
  }

  /** Ends a request for a doctor. */
  cancelEvent(event: CancelledConsultEvent): Observable<unknown> {
    return this.api.ask('/persons/cancelEvent', event, expects.success());
  }
}
