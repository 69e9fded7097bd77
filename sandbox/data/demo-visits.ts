import { createAppointments, type StoredAppointment } from './appointments.ts';
import { createHomeVisits } from './home-care/visits.ts';

/** All that is booked, or was, when the sandbox starts. */
export function createDemoVisits(): StoredAppointment[] {
  return [...createAppointments(), ...createHomeVisits()];
}
