import type { BookingSelections } from '../../core/flows/booking-flow.types';
import { selectedFacilityId } from '../../core/flows/selections';

/** What every request about a discount says of the visit. */
export function discountedVisit(selections?: BookingSelections, charge?: unknown, selectedServices?: unknown) {
  return {
    chargeStr: charge ?? '',
    facilityId: selectedFacilityId(selections) ?? '',
    patientId: selections?.selectedPatient?.uhid ?? '',
    practitionerId: selections?.selectedPractitioner ?? '',
    specialityId: selections?.selectedSpeciality ?? '',
    selectedServices: selectedServices ?? null,
  };
}
