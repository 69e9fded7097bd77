import { Refusal } from '../api.ts';
import type { Account, Patient } from '../data/accounts.ts';
import type { StoredAppointment } from '../data/appointments.ts';
import { findPatient, statePart, type SandboxState } from '../state.ts';
import { book, checkIn, findBooked, slotOf, type Registration } from './bookings.ts';
import { addDeposit } from './deposits.ts';
import { requireUnspent, spend, type Discounts } from './discounts.ts';
import { notYours } from './history.ts';
import { bookHomeVisits, requireFreeVisits, type HomeCareRegistration } from './home-visits.ts';
import { bookPackageVisit, type PackageRegistration } from './package-visits.ts';
import { holdSlot, holds, requireFree, type Hold } from './schedule.ts';

export interface Transaction {
  transactionId: string;
  account: Account;
  requestType: string;
  amount: string;
  /** The booking or the check-in that is being paid for. */
  request: Registration & Discounts & { apptRefNumber?: string; patientId?: string };
  hold?: Hold;
  /** "P" while nothing is decided, "S" paid, "F" not paid. */
  status: 'P' | 'S' | 'F';
  appointment?: StoredAppointment;
  error?: string;
}

/** By transaction id. */
export const transactions = statePart(() => new Map<string, Transaction>());

/** What a payment can be for; a new booking holds its slot meanwhile. */
const SETTLE: Record<string, (state: SandboxState, transaction: Transaction) => StoredAppointment | undefined> = {
  APPTBK: (state, { account, request, hold }) => book(state, account, request, hold?.blockId),
  HCAPPTBK: (state, { account, request }) => bookHomeVisits(state, account, homeCare(request))[0],
  SRVREQ: (state, { account, request }) => bookPackageVisit(state, account, request as PackageRegistration),
  APTPAYMENT: (state, { account, request }) => findUnpaid(state, account, request.apptRefNumber),
  CHECKIN: (state, { account, request }) => {
    const appointment = findUnpaid(state, account, request.apptRefNumber);
    checkIn(state, appointment);
    return appointment;
  },
  DEPOSIT: (state, { account, request, amount }) => {
    addDeposit(state, depositor(account, request), String(request.facilityId), Number(amount));
    return undefined;
  },
};

export function startTransaction(
  state: SandboxState,
  account: Account,
  body: { requestType: string; amount: unknown; request: Transaction['request'] },
): Transaction {
  const { requestType, request } = body;
  if (!SETTLE[requestType]) {
    throw new Refusal(422, 'UNKNOWN_PAYMENT', { en: 'This cannot be paid here.', ar: 'لا يمكن الدفع لهذا هنا.' });
  }
  if (requestType === 'DEPOSIT') depositor(account, request);
  else if (requestType === 'HCAPPTBK') requireFreeVisits(state, homeCare(request));
  else if (requestType === 'SRVREQ') requireFree(state, slotOf(request));
  else if (requestType !== 'APPTBK') findUnpaid(state, account, request.apptRefNumber);
  requireUnspent(state, account, request);
  const transaction: Transaction = {
    transactionId: `T${state.nextNumber()}`,
    account,
    requestType,
    amount: Number(body.amount).toFixed(2),
    request,
    status: 'P',
  };
  if (requestType === 'APPTBK') transaction.hold = holdSlot(state, slotOf(request));
  transactions(state).set(transaction.transactionId, transaction);
  return transaction;
}

/** The bank has answered. A payment is settled once, however often its page is sent. */
export function endTransaction(state: SandboxState, transaction: Transaction, accepted: boolean): void {
  if (transaction.status === 'S') return;
  transaction.status = 'F';
  transaction.error = 'The card was declined.';
  if (!accepted) return;
  const { account, request } = transaction;
  try {
    requireUnspent(state, account, request);
    const appointment = SETTLE[transaction.requestType]?.(state, transaction);
    spend(state, account, request);
    if (appointment) markPaid(state, appointment, transaction);
    transaction.appointment = appointment;
    transaction.status = 'S';
    delete transaction.error;
    if (transaction.hold) holds(state).delete(transaction.hold.blockId);
  } catch (error) {
    // Nothing is charged for a slot that went to somebody else after the hold had run out.
    if (!(error instanceof Refusal)) throw error;
    transaction.error = error.text.en;
  }
}

const homeCare = (request: unknown) => request as HomeCareRegistration;

/** The visits of a series share what was paid for it. */
function markPaid(state: SandboxState, appointment: StoredAppointment, { amount, transactionId }: Transaction): void {
  const numbers = appointment.homeVisit?.reference.split(',') ?? [appointment.appointmentId];
  for (const booked of state.appointments.filter(({ appointmentId }) => numbers.includes(appointmentId))) {
    booked.paid = { amount: (Number(amount) / numbers.length).toFixed(2), transactionId };
  }
}

function depositor(account: Account, { patientId, facilityId }: Transaction['request']): Patient {
  const patient = findPatient(account, patientId);
  if (patientId && !patient) throw notYours();
  if (patient && facilityId) return patient;
  throw new Refusal(422, 'NO_DEPOSIT', { en: 'The deposit names no patient.', ar: 'لم يُحدد المريض للدفعة المقدمة.' });
}

function findUnpaid(state: SandboxState, account: Account, appointmentId: unknown): StoredAppointment {
  const appointment = findBooked(state, account, appointmentId);
  if (!appointment.paid) return appointment;
  throw new Refusal(409, 'ALREADY_PAID', {
    en: 'This appointment is already paid.',
    ar: 'رسوم هذا الموعد مدفوعة بالفعل.',
  });
}
