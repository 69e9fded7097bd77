import { type SandboxApi, type SignedInCall } from '../api.ts';
import { wallTime } from '../clock.ts';
import type { StoredAppointment } from '../data/appointments.ts';
import { zoneOf } from '../data/facilities.ts';
import { discountOf } from '../data/practitioners.ts';
import { SYMPTOMS } from '../data/symptoms.ts';
import { book, checkIn, findBooked, move } from '../rules/bookings.ts';
import { chargeFor } from '../rules/charges.ts';
import { bookConsultation, consultationStatus } from '../rules/consult-now.ts';
import { requireUnspent, spendAndSettle } from '../rules/discounts.ts';
import { isHeld } from '../rules/held-visits.ts';
import { bookPackageVisit } from '../rules/package-visits.ts';
import { amountOf, bookServiceVisit } from '../rules/service-visits.ts';
import { findPatient, type SandboxState } from '../state.ts';
import { appointmentList, appointmentRecord, bookingRecord, visitRecord } from '../wire.ts';

const PER_PAGE = 10;

type Belongs = (appointment: StoredAppointment, state: SandboxState) => boolean;

/** Appointments of the whole family: lists, booking, change, cancellation and check-in. */
export function appointments(api: SandboxApi): void {
  api.platform('/appointments/getupcoming', (call) => ({
    appointments: appointmentList(ownAppointments(call, isUpcoming), call),
  }));

  const paged = (name: string, belongs: Belongs) =>
    api.platform(`/appointments/${name}`, (call) => {
      const start = (Number(call.body.page ?? 1) - 1) * PER_PAGE;
      const page = ownAppointments(call, belongs)
        .toReversed()
        .slice(start, start + PER_PAGE);
      return { appointments: page.map((appointment) => appointmentRecord(appointment, call)), perPage: PER_PAGE };
    });
  paged('getCancelledAppointments', ({ status }) => status === 'CANCELLED');
  paged('getCompletedAppointments', isCompleted);
  paged('getMissedAppointments', (appointment, state) => hasBegun(appointment) && !isHeld(state, appointment));

  api.platform('/appointments/getLatestApptInfoForPerson', (call) => {
    const latest = ownAppointments(call, isCompleted).at(-1);
    return latest ? { uhid: latest.patient.uhid, patientId: latest.patient.uhid } : {};
  });

  api.platform('/appointments/getConsultationDiscount', ({ body }) =>
    (body as { apptRefNo?: string; practitionerId: string }[]).flatMap(({ apptRefNo, practitionerId }) => {
      const criteriaValue = discountOf(practitionerId);
      return criteriaValue ? { apptRefNo, criteriaId: 'DISCOUNT-PERCENTAGE', criteriaValue } : [];
    }),
  );

  api.platform('/appointments/confirm', (call) => {
    const { state, account, body } = call;
    const { amount, make } = bookingOf(call);
    requireUnspent(state, account, body);
    const appointment = make();
    spendAndSettle(state, account, body, appointment);
    return bookingRecord(appointment, appointment.paid?.amount ?? amount, call);
  });

  api.platform('/appointments/change', (call) => {
    const appointment = findBooked(call.state, call.account, call.body.appointmentNumber);
    move(call.state, call.account, appointment, call.body);
    return bookingRecord(appointment, appointment.paid?.amount ?? '0', call);
  });

  api.platform('/appointments/cancel', ({ state, account, body }) => {
    findBooked(state, account, body.appointmentNumber).status = 'CANCELLED';
    return {};
  });

  api.publicPlatform('/appointments/searchSymptoms', ({ body }) => {
    const term = String(body.searchString).trim().toLowerCase();
    return { symptomes: SYMPTOMS.filter(({ names }) => names.some(({ name }) => name?.toLowerCase().includes(term))) };
  });

  api.platform('/appointments/checkin', ({ state, account, body }) => {
    const appointment = findBooked(state, account, body.apptRefNumber);
    if (!appointment.paid) requireUnspent(state, account, body);
    checkIn(state, appointment);
    spendAndSettle(state, account, body, appointment);
    return visitRecord(appointment);
  });
}

/** What is booked without a payment, and what it costs. */
function bookingOf({ state, account, body, language }: SignedInCall): {
  amount: string;
  make: () => StoredAppointment;
} {
  // Paid with its package.
  if (body.isPackage) return { amount: '0', make: () => bookPackageVisit(state, account, body) };
  // With the doctor who has accepted it, when there is nothing to pay.
  if (body.autoApptFlagYn === 'Y') return { amount: '0', make: () => bookConsultation(state, account, body) };
  // At an express clinic, to be paid later.
  if (body.servicesToOrder) {
    const amount = amountOf(body.servicesToOrder).toFixed(2);
    return { amount, make: () => bookServiceVisit(state, account, body, { kind: 'EXPRESS', amount }) };
  }
  const visit = {
    ...body,
    practitionerId: body.resourceId,
    apptDate: body.date,
    forcePaymentWithCash: body.billingGroup === 'CASH',
  };
  const { patientPayableAmount } = chargeFor(visit, findPatient(account, body.uhid), language);
  return { amount: patientPayableAmount, make: () => book(state, account, body) };
}

/** In order of time. */
function ownAppointments({ state, account }: SignedInCall, belongs: Belongs): StoredAppointment[] {
  return state.appointments
    .filter((appointment) => appointment.personId === account.personId && belongs(appointment, state))
    .filter(({ patient }) => account.patients.some(({ uhid }) => uhid === patient.uhid))
    .sort((a, b) => a.appointmentDateTime.localeCompare(b.appointmentDateTime));
}

/** Yesterday's visits that nobody came to are still listed; the app decides where they show. */
function isUpcoming(appointment: StoredAppointment): boolean {
  return appointment.status === 'BOOKED' && !isCompleted(appointment);
}

function hasBegun(appointment: StoredAppointment): boolean {
  return isUpcoming(appointment) && appointment.appointmentDateTime < wallTime(zoneOf(appointment.facilityId));
}

/** A consultation that began at once ends by itself. */
function isCompleted(appointment: StoredAppointment): boolean {
  const { status, isOnspot } = appointment;
  return status === 'COMPLETED' || (status === 'BOOKED' && !!isOnspot && consultationStatus(appointment) === 'FINISH');
}
