import type { LinkedPatient } from '../../core/session/session.types';

/** The servers spell the field in two ways. */
export function photoOf(patient: LinkedPatient): string | undefined {
  return patient.imageurl || (patient['imageUrl'] as string | undefined);
}
