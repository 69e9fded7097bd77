import type { BookingSelections } from './booking-flow.types';

export function selectedFacilityId(selections: BookingSelections | undefined): string | undefined {
  const facility = selections?.selectedFacility;
  return typeof facility === 'string' ? facility : facility?.facilityId;
}
