import type { Appointment } from '../../core/flows/booking-flow.types';
import type { LinkedPatient } from '../../core/session/session.types';

/** A server may list a visit under another of the person's numbers than the one with which it was ordered. */
export function isVisitOf(
  { personid, uhid, patientids }: Partial<Pick<LinkedPatient, 'personid' | 'uhid' | 'patientids'>>,
  visit: Pick<Appointment, 'personId' | 'uhid'>,
): boolean {
  if (personid && visit.personId) return visit.personId === personid;
  return !!visit.uhid && [uhid, ...(patientids ?? [])].includes(visit.uhid);
}
