import type { ApiResponse } from '../../core/http/api-response.types';
import type { NoteContent } from '../../forms/model/form.types';

export interface FormQuery {
  facilityId?: string;
  patientId?: string;
  refNo?: string;
  category: string;
}

/** A form that belongs to an appointment; filled before, it comes with its answers. */
export interface Questionnaire {
  formContent?: NoteContent;
  directiveCode?: string;
  conceptCode?: string;
}

/** What a stored form has set going. */
export interface RecordedForm {
  tasksList?: { facility_id?: string; task_group_code?: string; task_ascn_no?: string; event_ascn_no?: number }[];
}

/** The whole reply; its `data` are the messages. */
export interface ChatTranscript extends ApiResponse<object[]> {
  participantDetails?: unknown;
  appointment?: unknown;
}

export interface Enquiry {
  mcontent: { mobile?: string; email?: string; enquiry: string };
  personName?: string;
  facilityId?: string;
  personId?: string | null;
}
