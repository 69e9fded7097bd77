import type { Appointment } from '../../core/flows/booking-flow.types';
import { isOf } from '../../core/session/persons';
import type { LinkedPatient } from '../../core/session/session.types';

/** A server may list a visit under another of the person's numbers than the one with which it was ordered. */
export function isVisitOf(patient: Partial<LinkedPatient>, visit: Pick<Appointment, 'personId' | 'uhid'>): boolean {
  if (patient.personid && visit.personId) return visit.personId === patient.personid;
  return isOf(patient, visit.uhid);
}
