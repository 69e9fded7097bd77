import type { EmergencyDoctors } from '../../visits/appointments/booking.types';
import type { FacilityServices, Practitioner } from '../../core/master/master.types';
import type { ErDoctor, ErPractAvailability } from './emergency.types';

const EMERGENCY_SPECIALITIES = ['EMRS', 'CARS'];

export function isEmergency(specialityCode: unknown): boolean {
  return EMERGENCY_SPECIALITIES.includes(String(specialityCode));
}

export function emergencyDoctorsOf({ practitioners = [] }: FacilityServices): Practitioner[] {
  return practitioners.filter(({ specialityId }) => isEmergency(specialityId));
}

/** The clinic's doctors who are on duty, as copies. Of a doctor in two places the last counts. */
export function availableDoctors(clinic: FacilityServices, onDuty: EmergencyDoctors): ErDoctor[] {
  const entries = Object.entries(onDuty).flatMap(([clinicCode, doctors]) =>
    (Array.isArray(doctors) ? doctors : []).map((entry): ErPractAvailability => ({ ...entry, clinicCode })),
  );
  return emergencyDoctorsOf(clinic).flatMap((doctor) => {
    const _availObject = entries.findLast(({ practId }) => practId === doctor.resourceId);
    return _availObject ? { ...doctor, _availObject } : [];
  });
}
