import type { OrderedDirective } from '../../src/app/core/flows/appointment.types.ts';
import type { Account } from '../data/accounts.ts';
import type { StoredAppointment, StoredServices } from '../data/appointments.ts';
import type { SandboxState } from '../state.ts';
import { book, type Registration } from './bookings.ts';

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
  const { endTime, servicesToOrder } = registration;
  return Object.assign(book(state, account, registration, ownHold), {
    appointmentType: services.kind === 'EXPRESS' ? 'CLINIC' : 'HOSPITAL',
    endTime,
    services: { ...services, servicesToOrder },
  } satisfies Partial<StoredAppointment>);
}

/** What they cost together, as the app was told. */
export function amountOf(servicesToOrder: OrderedDirective[]): number {
  return servicesToOrder
    .flatMap(({ concepts = [] }) => concepts)
    .reduce((sum, { serviceCost }) => sum + (Number(serviceCost) || 0), 0);
}
