import { isOf } from '../../core/session/persons';
import type { LinkedPatient } from '../../core/session/session.types';

export interface PackageHolding {
  patientId?: string;
  packageCode?: string;
  facilityId?: string;
}

/** Where the patient has the package already, under any of their numbers. */
export function heldAt(
  subscriptions: readonly PackageHolding[],
  wantedCode: string | undefined,
  patient: Partial<LinkedPatient> = {},
): (facilityId: string | undefined) => boolean {
  const held = subscriptions
    .filter(({ packageCode }) => !!packageCode && packageCode === wantedCode)
    .filter(({ patientId }) => isOf(patient, patientId));
  return (wantedId) => held.some(({ facilityId }) => facilityId === wantedId);
}
