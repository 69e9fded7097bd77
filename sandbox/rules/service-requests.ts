import { notFound } from '../api.ts';
import type { Account, Patient } from '../data/accounts.ts';
import { findPatient, statePart, type SandboxState } from '../state.ts';

/** What a patient has asked a clinic for without a time, such as a call. */
export interface ServiceRequest {
  requestId: string;
  personId: string;
  patient: Patient;
  /** Milliseconds. */
  at: number;
  /** The app's record. */
  body: { patientId: string; description?: string; preferredDate?: string; [field: string]: unknown };
}

export const serviceRequests = statePart<ServiceRequest[]>(() => []);

export function keepRequest(state: SandboxState, account: Account, body: ServiceRequest['body']): ServiceRequest {
  const patient = findPatient(account, body.patientId);
  if (!patient) throw notFound({ en: 'Patient', ar: 'المريض' });
  const request = {
    requestId: `R${state.nextNumber()}`,
    personId: account.personId,
    patient,
    at: Date.now(),
    body,
  };
  serviceRequests(state).push(request);
  return request;
}
