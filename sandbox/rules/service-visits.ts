import type { OrderedDirective } from '../../src/app/core/flows/appointment.types.ts';
import { notFound } from '../api.ts';
import type { Account } from '../data/accounts.ts';
import type { StoredAppointment, StoredServices } from '../data/appointments.ts';
import { findPatient, type SandboxState } from '../state.ts';
import { slotOf, type Registration } from './bookings.ts';
import { requireFree } from './schedule.ts';

/** The app's record of an appointment for services. */
export interface ServiceRegistration extends Registration {
  endTime: string;
  servicesToOrder: OrderedDirective[];
  isAdditionalService?: boolean;
}

/** Takes all the time that the services need, in one piece. */
export function bookServiceVisit(
  state: SandboxState,
  account: Account,
  registration: ServiceRegistration,
  services: Omit<StoredServices, 'servicesToOrder'>,
  ownHold?: string,
): StoredAppointment {
  const patient = findPatient(account, registration.uhid);
  if (!patient) throw notFound({ en: 'Patient', ar: 'المريض' });
  const slot = slotOf(registration);
  requireFree(state, slot, ownHold);
  const appointment: StoredAppointment = {
    appointmentId: `A${state.nextNumber()}`,
    personId: account.personId,
    patient,
    appointmentType: services.kind === 'EXPRESS' ? 'CLINIC' : 'HOSPITAL',
    appointmentDateTime: slot.dateTime,
    endTime: registration.endTime,
    facilityId: slot.facilityId,
    clinicCode: slot.clinicCode,
    resourceId: slot.resourceId,
    status: 'BOOKED',
    checkedIn: false,
    forceBookingSlotYN: 'N',
    services: { ...services, servicesToOrder: registration.servicesToOrder },
  };
  state.appointments.push(appointment);
  return appointment;
}

/** What they cost together, as the app was told. */
export function amountOf(servicesToOrder: OrderedDirective[]): number {
  return servicesToOrder
    .flatMap(({ concepts = [] }) => concepts)
    .reduce((sum, { serviceCost }) => sum + (Number(serviceCost) || 0), 0);
}
