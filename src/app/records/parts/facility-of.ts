import type { Facility } from '../../core/master/master.types';

/** The facility of that id, in which a number is the same as its digits. */
export function facilityOf(facilities: readonly Facility[], facilityId: string | undefined): Facility | undefined {
  return facilities.find((facility) => String(facility.facilityId) === String(facilityId));
}
