import type { NoteContent } from '../../src/app/forms/model/form.types.ts';
import { Refusal, type SignedInCall } from '../api.ts';
import { MINUTE, instantOf, wallTime } from '../clock.ts';
import type { Account, Patient } from '../data/accounts.ts';
import type { StoredAppointment } from '../data/appointments.ts';
import { zoneOf } from '../data/facilities.ts';
import { doctorTexts, findPractitioner } from '../data/practitioners.ts';
import { findPatient, statePart, type SandboxState } from '../state.ts';
import { addAppointment } from './bookings.ts';

export const DIRECTIVE = 'ONSPOTCONS';
export const FACILITY = '10';

/** Who is on call for a speciality, and how. */
interface Duty {
  doctor: string;
  team: 'FREE' | 'BUSY' | 'NONE';
  /** Milliseconds until the doctor accepts; null: never. */
  acceptAfter: number | null;
}

/** By speciality; in others nobody is on call. */
export const ON_CALL: Record<string, Duty> = {
  FAM: { doctor: 'D1', team: 'FREE', acceptAfter: 4000 },
  PAED: { doctor: 'D6', team: 'BUSY', acceptAfter: 8000 },
  DERM: { doctor: 'D3', team: 'FREE', acceptAfter: 4000 },
};

/** What a test, or somebody who tries the demo, decides for the next requests. */
export interface Steering extends Partial<Omit<Duty, 'doctor'>> {
  /** Milliseconds until a request ends by itself. */
  dueIn?: number;
  /** Of the service, "HH:mm". */
  hours?: { timeFrom: string; timeTo: string };
  /** Ids of specialities. */
  unavailable?: string[];
}

export const steering = statePart<Steering>(() => ({}));

export function steer(state: SandboxState, change: Steering): void {
  Object.assign(steering(state), change);
}

/** A request for a doctor. Nothing runs: each question finds it as far as the clock has brought it. */
interface ConsultRequest {
  personId: string;
  patient: Patient;
  event: number;
  task: number;
  speciality: string;
  concept: string;
  doctor: string;
  /** Milliseconds of the clock; null: never. */
  acceptedAt: number | null;
  due: number;
  state: 'OPEN' | 'COMP' | 'REJECTED' | 'CANCELLED';
  booked?: StoredAppointment;
}

const requests = statePart<ConsultRequest[]>(() => []);

const ENDED: Refusal['text'] = {
  en: 'This request has ended. Please ask for a doctor again.',
  ar: 'انتهى هذا الطلب. يرجى طلب طبيب من جديد.',
};

/** How long a consultation takes. */
const CONSULTATION = 15 * MINUTE;

export function dutyOf(state: SandboxState, speciality?: string | null): Duty | undefined {
  const own = ON_CALL[speciality ?? 'FAM'];
  const { unavailable = [], team, acceptAfter } = steering(state);
  if (!own || unavailable.includes(speciality ?? '')) return undefined;
  return { ...own, ...(team && { team }), ...(acceptAfter !== undefined && { acceptAfter }) };
}

/** As the reply to the recorded form names it. */
export function requestDoctor(call: SignedInCall, patient: Patient) {
  const { state, account, body } = call;
  const speciality: string = body.specialityCode ?? 'FAM';
  const duty = dutyOf(state, speciality);
  const { dueIn = 10 * MINUTE } = steering(state);
  const request: ConsultRequest = {
    personId: account.personId,
    patient,
    event: state.nextNumber(),
    task: state.nextNumber(),
    speciality,
    concept: body.conceptCode,
    doctor: duty?.doctor ?? '',
    acceptedAt: duty && duty.acceptAfter !== null ? Date.now() + duty.acceptAfter : null,
    due: Date.now() + dueIn,
    state: 'OPEN',
  };
  requests(state).push(request);
  const zone = zoneOf(FACILITY);
  return {
    event_ascn_no: String(request.event),
    concept_code: request.concept,
    patient_id: patient.uhid,
    facility_id: FACILITY,
    task_group_code: 'ONSPOT',
    task_ascn_no: String(request.task),
    task_due_date_time: instantOf(zone, wallTime(zone, request.due)),
    entity: 'ELVORAN',
  };
}

export function findRequest({ state, account }: SignedInCall, task: unknown): ConsultRequest | undefined {
  return requests(state).find((one) => one.personId === account.personId && String(one.task) === String(task));
}

export function cancelRequest({ state, account }: SignedInCall, event: unknown): void {
  const request = requests(state).find(
    (one) => one.personId === account.personId && String(one.event) === String(event),
  );
  if (request?.state === 'OPEN') request.state = 'CANCELLED';
}

/** Whose turn it is. */
export function taskStatus(request: ConsultRequest) {
  return isAccepted(request)
    ? { taskCode: 'TASK2', assignedTo: request.patient.uhid }
    : { taskCode: 'TASK1', assignedTo: '' };
}

export function taskGroupOf(request: ConsultRequest, { language }: SignedInCall) {
  const { doctor, speciality, patient, task, concept, event } = request;
  const texts = doctorTexts(doctor);
  const accepted = isAccepted(request);
  const common = { facilityId: FACILITY, patientId: patient.uhid, taskId: task, encSeq: 1 };
  const field = (domainCode: string, selected?: string) => ({ domainCode, ...(selected && { selected }) });
  const note = (...sections: object[]) => ({ topics: [{ sections }] });
  return {
    eventInfo: {
      eventAccnNo: event,
      facilityId: FACILITY,
      patientId: patient.uhid,
      events: [{ conceptCode: concept }],
    },
    patientInfo: { patientId: patient.uhid, patientName: patient.name[language], dob: patient.dob },
    taskGroup: {
      tasks: [
        {
          ...common,
          taskCode: 'TASK1',
          taskState: accepted ? 'ASSIGNED' : 'NOT_ASSIGNED',
          taskSeqNo: 1,
          taskdetailacsnno: task * 10 + 1,
          assignedTeamId: accepted ? doctor : undefined,
          // The workflow names everybody in English.
          assignedTo: accepted ? texts?.name.en : undefined,
          specialtyDetails: { specialtyCode: speciality, specialtyDesc: texts?.title[language] },
          noteContent: note(field('OSFAC', FACILITY)),
        },
        {
          ...common,
          taskCode: 'TASK2',
          taskState: accepted ? 'ASSIGNED' : 'NOT_ASSIGNED',
          taskSeqNo: 2,
          taskdetailacsnno: task * 10 + 2,
          currentStatus: 'OPEN',
          noteCode: 'ONSPOTPAY',
          noteContent: note(...COMPLETION.map((domainCode) => field(domainCode))),
        },
      ],
    },
  };
}

/** What the app fills in once the consultation is booked. */
const COMPLETION = ['APPTREFID', 'APPRDATETIME', 'PRACTNAME', 'TRXID', 'AMNTPAID'];

interface TaskUpdate {
  taskId?: unknown;
  newStatus?: string;
  linkedNoteContent?: NoteContent;
}

/** The patient's own step. False: the task is no request for a doctor. */
export function answerRequest(call: SignedInCall, { taskId, newStatus }: TaskUpdate): boolean {
  const request = findRequest(call, taskId);
  if (!request) return false;
  if (newStatus === 'COMP' && !request.booked) throw new Refusal(409, 'NOT_BOOKED', ENDED);
  if (request.state === 'OPEN') request.state = newStatus === 'COMP' ? 'COMP' : 'REJECTED';
  return true;
}

/** The app's record of a consultation that a doctor has accepted; it has no time. */
export interface ConsultRegistration {
  uhid: string;
  resourceId: string;
  facilityId: string;
  clinicCode: string;
  userAction?: { changeFromInsToCash?: boolean };
}

export function requireAccepted(
  state: SandboxState,
  account: Account,
  { uhid, resourceId }: ConsultRegistration,
): ConsultRequest {
  const found = requests(state).findLast(
    (one) => one.personId === account.personId && one.patient.uhid === uhid && one.doctor === resourceId,
  );
  if (found && found.state === 'OPEN' && isAccepted(found) && !found.booked) return found;
  throw new Refusal(409, 'REQUEST_ENDED', ENDED);
}

export function bookConsultation(
  state: SandboxState,
  account: Account,
  registration: ConsultRegistration,
): StoredAppointment {
  const request = requireAccepted(state, account, registration);
  request.booked = addAppointment(state, account, {
    patient: request.patient,
    appointmentType: 'VIDEO',
    appointmentDateTime: wallTime(zoneOf(FACILITY)),
    facilityId: FACILITY,
    clinicCode: registration.clinicCode,
    resourceId: request.doctor,
    forceBookingSlotYN: 'N',
    isCashByChoice: registration.userAction?.changeFromInsToCash,
    isOnspot: true,
  });
  return request.booked;
}

/** Of a consultation that began at once. Until the patient has been in its room, the server has none. */
export function consultationStatus(appointment: StoredAppointment): string | undefined {
  const { appointmentDateTime, facilityId } = appointment;
  const isOver = appointmentDateTime <= wallTime(zoneOf(facilityId), Date.now() - CONSULTATION);
  return isOver ? 'FINISH' : appointment.consultationStatus;
}

/** The second consultation of a day in the same speciality costs nothing. */
export function isFollowUp(state: SandboxState, account: Account, uhid: string, doctor: string): boolean {
  const speciality = findPractitioner(doctor)?.specialityId;
  const today = wallTime(zoneOf(FACILITY)).slice(0, 10);
  return state.appointments.some(
    ({ isOnspot, personId, patient, resourceId, appointmentDateTime }) =>
      isOnspot &&
      personId === account.personId &&
      patient.uhid === findPatient(account, uhid)?.uhid &&
      findPractitioner(resourceId)?.specialityId === speciality &&
      appointmentDateTime.startsWith(today),
  );
}

function isAccepted({ acceptedAt, state }: ConsultRequest): boolean {
  return state !== 'CANCELLED' && acceptedAt !== null && acceptedAt <= Date.now();
}
