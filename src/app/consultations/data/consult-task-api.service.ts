import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';

import type { FormPatient, NoteContent } from '../../forms/model/form.types';
import { expects } from '../../core/http/expects';
import { PlatformApi } from '../../core/http/platform-api';

export interface TaskReference {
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
  taskSeqNo?: number;
  taskdetailacsnno?: number;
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

/** The workflow tasks behind consultations and messages. */
@Injectable({ providedIn: 'root' })
export class ConsultTaskApiService {
  private readonly api = inject(PlatformApi);

  /** Yields the whole reply. */
  getTaskInfo(task: TaskReference): Observable<TaskGroupInfo> {
    return this.api.ask(
      '/persons/getTaskInfo',
      task,
      expects.bare<TaskGroupInfo>(({ eventInfo }) => eventInfo),
    );
  }
}
