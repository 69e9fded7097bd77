import { Refusal, notFound } from '../api.ts';
import { wallTime } from '../clock.ts';
import type { Account, Patient } from '../data/accounts.ts';
import { earlierEmergencies, type EarlierEmergency } from '../data/earlier-emergencies.ts';
import { zoneOf } from '../data/facilities.ts';
import { doctorTexts, findPractitioner } from '../data/practitioners.ts';
import { withVat } from '../data/prices.ts';
import { SERVICE_DOCTORS } from '../data/service-doctors.ts';
import { filedAt } from './bookings.ts';
import { deskRecord } from './desk.ts';
import { insurance, insurerOf } from './policies.ts';
import { findPatient, statePart, type SandboxState } from '../state.ts';
import type { Language } from '../text.ts';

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
    patient: filedAt(facilityId, patient, account),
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

/** Those of today and earlier ones, in no order. Each gives the patient's number in another field, and none a name. */
export function emergencyRows(state: SandboxState, patients: Patient[], language: Language) {
  const today = emergencyVisits(state).map((visit): EarlierEmergency => ({
    ...visit,
    uhid: visit.patient.uhid,
    paid: Number(visit.paid),
    total: withVat(SERVICE_DOCTORS[visit.practitionerId]?.charge ?? 0) || Number(visit.paid),
  }));
  return patients.flatMap((patient) => {
    const policy = insurance(patient);
    const doctorOf = ({ practitionerId }: EarlierEmergency) => doctorTexts(practitionerId);
    return [...today, ...earlierEmergencies()]
      .filter(({ uhid }) => uhid === patient.uhid)
      .map((visit) => ({
        dttm: visit.dateTime,
        appointmentId: visit.visitId,
        appointmentType: 'HOSPITAL',
        facilityId: visit.facilityId,
        resourceId: visit.practitionerId,
        practitionerName: doctorOf(visit)?.name[language],
        specialityName: doctorOf(visit)?.title[language],
        [today.includes(visit) ? 'uhid' : 'patientId']: patient.uhid,
        billingGroupCode: policy ? insurerOf(policy).billingGroupId : 'CASH',
        paidAmount: visit.paid,
        totalAmount: visit.total,
        ...(visit.paid && { receiptNo: deskRecord(visit.visitId).receiptNo }),
      }));
  });
}
