import type { LinkedPatient } from './session.types';

/** Equal for all records of one person. A server may leave out whose a record is: then it is nobody else's. */
export function personOf({ personid, uhid }: Partial<Pick<LinkedPatient, 'personid' | 'uhid'>>): string {
  return personid || `record ${uhid}`;
}
