import type { BookingSelections } from '../../core/flows/booking-flow.types';
import { selectedFacilityId } from '../../core/flows/selections';
import type { EnteredCode } from '../price/discount.types';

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

/** The code or the points that an earlier price of this order had, for the same patient. */
export function discountToKeep(entered: EnteredCode, selections?: BookingSelections): EnteredCode {
  return entered.uhid === selections?.selectedPatient?.uhid ? entered : {};
}
