import { notFound } from '../api.ts';
import type { Account } from '../data/accounts.ts';
import { DEMO_ACCOUNT } from '../data/demo-account.ts';
import { demoRequests, type ServiceRequest } from '../data/service-requests.ts';
import { findPatient, statePart, type SandboxState } from '../state.ts';
import { textIn, type Language, type Text } from '../text.ts';

export const serviceRequests = statePart<ServiceRequest[]>(({ accounts }) =>
  accounts.filter(({ mobile }) => mobile === DEMO_ACCOUNT.mobile).flatMap(demoRequests),
);

/** For one of the account's patients. */
export function keepRequest(
  state: SandboxState,
  account: Account,
  body: ServiceRequest['body'],
  type: ServiceRequest['type'] = 'SERVICE',
): ServiceRequest {
  const patient = findPatient(account, body['patientId']);
  if (!patient) throw notFound({ en: 'Patient', ar: 'المريض' });
  return add(state, { personId: account.personId, type, patient, body });
}

export function keepEnquiry(state: SandboxState, { personId }: Account, body: ServiceRequest['body']): ServiceRequest {
  return add(state, { personId, type: 'ENQ', body });
}

export function dismissRequest(state: SandboxState, { personId }: Account, requestId: unknown): void {
  const requests = serviceRequests(state);
  const index = requests.findIndex((request) => request.requestId === requestId && request.personId === personId);
  if (index < 0) throw notFound({ en: 'Request', ar: 'الطلب' });
  requests.splice(index, 1);
}

/** As the app reads them, in no order. */
export function requestRows(state: SandboxState, { personId }: Account, language: Language) {
  return serviceRequests(state)
    .filter((request) => request.personId === personId)
    .map(({ requestId, type, at, body }) => ({
      reqId: requestId,
      dttm: new Date(at).toISOString(),
      reqType: type,
      reqBody: Object.fromEntries(
        Object.entries(body).map(([field, value]) => [field, isText(value) ? textIn(language, value) : value]),
      ),
    }));
}

function add(state: SandboxState, request: Omit<ServiceRequest, 'requestId' | 'at'>): ServiceRequest {
  const kept = { ...request, requestId: `R${state.nextNumber()}`, at: Date.now() };
  serviceRequests(state).push(kept);
  return kept;
}

function isText(value: unknown): value is Text {
  return typeof value === 'object' && value !== null && 'en' in value && 'ar' in value;
}
