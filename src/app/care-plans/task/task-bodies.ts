import type { LinkedPatient } from '../../core/session/session.types';
import { getMoment } from '../../core/util/dates';
import type { FilledForm } from '../../forms/model/form.types';
import type { ClinicalFormParams } from '../../forms/model/renderer.types';
import { isoText } from '../data/care-plan-rules';
import type { CarePlanEvent, CarePlanTask, PatientEventTaskRequest } from '../data/care-plan.types';
import type { TaskStatusUpdate } from '../data/task-status';

/** The status that a task gets with its form; none when the server names no status for it. */
export function completionStatus({ task_status_on_completion: statuses }: CarePlanTask): string | undefined {
  return statuses?.split('#')[0] || undefined;
}

/** The task with the patient whom its form, and the update's header, name. */
export function taskFor(task: CarePlanTask, patient: LinkedPatient): CarePlanTask {
  const { personname: patientName, dob, gender: sex, uhid: patientId } = patient;
  return { ...task, patientInfo: { patientName, dob, sex, ...patient }, patientId };
}

/** Undefined for a task without a form. */
export function formParams(task: CarePlanTask): ClinicalFormParams | undefined {
  const { notecode, clinical_note_type_code, clinical_note_content: content } = task;
  if (!content?.topics) return undefined;
  const code = completionStatus(task);
  return {
    // The form is filled in place, and the task travels as it came.
    concept: { noteCode: notecode || clinical_note_type_code, noteContent: structuredClone(content) },
    patient: { ...task },
    taskApplicableStatus: code ? { code } : null,
  };
}

export function taskRequest(task: CarePlanTask, event: CarePlanEvent): PatientEventTaskRequest {
  return {
    facilityId: event.facility_id,
    eventDtls: {
      patientId: event.patient_id,
      vx_encounter_seq: event.vx_encounter_seq,
      directive_code: event.directive_code,
      concept_code: event.concept_code,
      eventascnno: event.event_accn_no,
      eventdtlascnno: event.event_dtl_accn_no,
      createaddltaskyn: 'Y',
      taskSeqNo: task.task_seq_no,
      freqtaskuid: task.freq_task_uid,
    },
  };
}

export function statusUpdate(
  task: CarePlanTask,
  event: CarePlanEvent,
  { data, outcome }: FilledForm,
  updatedBy: string | null,
): TaskStatusUpdate {
  const [note] = data ?? [];
  return {
    header: task,
    taskUpdates: [
      {
        entityId: event.entity_id,
        facilityId: event.facility_id,
        patientId: event.patient_id,
        encounterSeq: event.vx_encounter_seq,
        taskId: task.task_accn_no,
        taskSeqNo: task.task_seq_no,
        taskdtlascnno: task.task_dtl_ascn_no,
        currentStatus: task.current_status_code,
        newStatus: completionStatus(task),
        updatedDateTime: isoText(getMoment()),
        linkedNoteId: note?.noteCode,
        linkedNoteContent: note?.noteContent,
        outcomes: outcome ?? null,
        updatedBy,
      },
    ],
  };
}

export function hasHelp(task: CarePlanTask): boolean {
  const { taskrational, taskguidelines, taskinstructionsvideo, taskinstructionspdf, taskinstructionsimage } = task;
  return (
    !!(taskrational || taskguidelines || taskinstructionsvideo || taskinstructionspdf) ||
    !!taskinstructionsimage?.length
  );
}

/** The title of a stored instruction sheet; none when the path can't be read. */
export function sheetTitle(path: string): string {
  try {
    return decodeURI(path).split('/').at(-1)!.split('.pdf')[0];
  } catch {
    return '';
  }
}
