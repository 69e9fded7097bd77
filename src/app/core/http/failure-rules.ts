import type { HttpErrorResponse } from '@angular/common/http';
import type { ApiErrorBody, RequestFlags } from './api-response.types';

/** What the user is told of a failed request. */
export type FailureNotice =
  | { kind: 'modal'; type: 'UNAUTHORIZED' | 'APIERROR' }
  | { kind: 'label'; key: string }
  | { kind: 'message'; text: string };

export interface FailedReply {
  /** 0: no reply. */
  status: number;
  url: string;
  body: ApiErrorBody | string | null;
  /** JSON text of the whole failure. */
  text: string;
}

/** A reply that can't be read counts as none: what stands in it, tokens included, is neither shown nor reported. */
export function readFailure({ status, error }: HttpErrorResponse): Pick<FailedReply, 'status' | 'body'> {
  return status >= 300 ? { status, body: error as FailedReply['body'] } : { status: 0, body: null };
}

/** A failed request to one of these shows no message of the server. */
const toast_block = [
  '/getConsultationDiscount',
  '/externalAuth/logout',
  '/getPatientAndPractitionerMessages',
  '/getinsuranceDetails',
  '/getDemographicsFromInsurance',
  '/facilitiesforpatient',
  '/practitionersforfacility',
  '/getHisPatients',
  '/checkApptOverlapForPatient',
  '/security/getMyIp',
  '/persons/checkNpsRating',
  '/persons/postNpsRating',
  '/persons/setPreferences',
];

/** Failures that the calling page explains itself. */
const hideErrorOnStatus = ['USER_NOT_ENABLED'];

/** Flags, lists and the page's own handling mute the server's message only: modals and the two fixed texts still show. */
export function failureNotice(
  { status, url, body, text }: FailedReply,
  flags: RequestFlags,
  showNoResponse: boolean,
): FailureNotice | null {
  const reply = typeof body === 'object' && body ? body : {};
  if (status === 401 && !flags.skipSecurity) return { kind: 'modal', type: 'UNAUTHORIZED' };
  if (status === 404 || status === 504) return { kind: 'modal', type: 'APIERROR' };
  if (status === 429) return { kind: 'label', key: 'INTERCEPT#ERROR#TOOMANYREQ' };
  if (status === 0 && showNoResponse) return { kind: 'label', key: 'INTERCEPT#ERROR#NORES' };

  const handledByPage = hideErrorOnStatus.includes(reply.status ?? '') || reply.errorInfo?.showModal;
  if (handledByPage || toast_block.some((path) => url.includes(path)) || isMuted(flags, text)) return null;
  const message = serverMessage(reply);
  return message ? { kind: 'message', text: message } : null;
}

function isMuted({ isToastBlock, isToastBlockOnCondition }: RequestFlags, failure: string): boolean {
  const { conditionType, conditionValue } = isToastBlockOnCondition?.condition ?? {};
  const applies = isToastBlockOnCondition?.enable && conditionType === 'INCLUDES' && conditionValue;
  return !!isToastBlock || (!!applies && failure.includes(conditionValue));
}

function serverMessage({ error, err, message }: ApiErrorBody): string | undefined {
  if (typeof error === 'object' && error?.showErrorLabel) return undefined;
  if (err?.message) return err.message;
  if (message) return message === 'invalid_token' ? undefined : message;
  return typeof error === 'object' ? error?.message : error;
}
