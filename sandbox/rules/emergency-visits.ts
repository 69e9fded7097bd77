import { Refusal, notFound } from '../api.ts';
import { wallTime } from '../clock.ts';
import type { Account, Patient } from '../data/accounts.ts';
import { zoneOf } from '../data/facilities.ts';
import { findPractitioner } from '../data/practitioners.ts';
import { deskRecord } from './desk.ts';
import { findPatient, statePart, type SandboxState } from '../state.ts';

/** A visit to an emergency room. It is no appointment: the patient is there. */
export interface EmergencyVisit {
  visitId: string;
  personId: string;
  patient: Patient;
  facilityId: string;
  clinicCode: string;
  practitionerId: string;
  /** "YYYY-MM-DD HH:mm" on the facility's clock. */
  dateTime: string;
  queueNo: string;
  paid: string;
}

/** What the app sends of one. */
export interface EmergencyRegistration {
  patientId: string;
  facilityId: string;
  clinicCode: string;
  practitionerId: string;
  paymentamount?: number | string;
}

export const emergencyVisits = statePart<EmergencyVisit[]>(() => []);

/** Patients of other families, who were there first. */
const OTHERS_WAITING = 3;

/** What the receipt shows. */
export function emergencyRecord({ visitId, patient, facilityId, queueNo, paid, dateTime }: EmergencyVisit) {
  return {
    ...deskRecord(visitId, paid),
    apptRefNumber: visitId,
    encounterId: visitId,
    patientId: patient.uhid,
    facilityId,
    queueNo,
    amount: paid,
    visitDateTime: dateTime,
  };
}

export function requireEmergencyDoctor({ practitionerId, facilityId }: EmergencyRegistration): void {
  if (findPractitioner(practitionerId, facilityId)?.specialityId === 'EMRS') return;
  throw new Refusal(422, 'NO_EMERGENCY', {
    en: 'There is no emergency doctor here. Please call us.',
    ar: 'لا يوجد طبيب طوارئ هنا. يرجى الاتصال بنا.',
  });
}

export function registerEmergency(
  state: SandboxState,
  account: Account,
  registration: EmergencyRegistration,
): EmergencyVisit {
  const { patientId, facilityId, clinicCode, practitionerId, paymentamount } = registration;
  const patient = findPatient(account, patientId);
  if (!patient) throw notFound({ en: 'Patient', ar: 'المريض' });
  requireEmergencyDoctor(registration);
  const visits = emergencyVisits(state);
  const visit = {
    visitId: `V${state.nextNumber()}`,
    personId: account.personId,
    patient,
    facilityId,
    clinicCode,
    practitionerId,
    dateTime: wallTime(zoneOf(facilityId)),
    queueNo: String(OTHERS_WAITING + visits.length + 1),
    paid: Number(paymentamount ?? 0).toFixed(2),
  };
  visits.push(visit);
  return visit;
}
