import type { ApiResponse } from '../../core/http/api-response.types';

export interface FormQuery {
  facilityId?: string;
  patientId?: string;
  refNo?: string;
  category: string;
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
