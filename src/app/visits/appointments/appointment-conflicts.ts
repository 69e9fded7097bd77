import type { Appointment, BookingSelections } from '../../core/flows/booking-flow.types';
import { selectedFacilityId } from '../../core/flows/selections';
import { getMoment, type DateInput } from '../../core/util/dates';
import type { TIME_UNITS, TimeUnit } from '../../core/constants/codes';

/** Forbids a second appointment with the same practitioner, facility or speciality within some time. */
export interface AppointmentValidationRule {
  unit?: (typeof TIME_UNITS)[TimeUnit]['add'];
  duration?: number | string | null;
  /** The field of an upcoming appointment that is compared. */
  apptAttribute?: string;
  valueAttribute?: 'practitioner' | 'facility' | 'speciality';
  valueToCheck?: string | null;
  checkFrom?: 'PRACT' | 'IN';
}

/** Ids of the patients whose upcoming appointments forbid a booking on the date. */
export function patientsWithConflict(
  date: DateInput,
  rules: readonly AppointmentValidationRule[],
  appointments: readonly Appointment[],
  selections: BookingSelections,
): Set<string | undefined> {
  const now = getMoment();
  const end = getMoment(date);
  // Of today's, those that are over don't count.
  const start = now.isAfter(end) ? now : end.clone();
  const patients = new Set<string | undefined>();
  for (const rule of rules) {
    const { unit, duration, apptAttribute } = rule;
    if (!unit || duration == null || duration === '' || !apptAttribute || !rule.valueAttribute) continue;
    // Each rule's time starts where the one before it ended.
    end.add(Number(duration), unit).endOf('day');
    const value = valueOf(rule, selections);
    if (!value) continue;
    for (const appointment of appointments) {
      const time = getMoment(appointment.appointmentDateTime, 'YYYY-MM-DD HH:mm');
      if (time.isBetween(start, end, null, '[)') && String(appointment[apptAttribute]) === String(value)) {
        patients.add(appointment.patientId);
      }
    }
  }
  return patients;
}

function valueOf(rule: AppointmentValidationRule, selections: BookingSelections): string | null | undefined {
  if (rule.valueToCheck) return rule.valueToCheck;
  if (rule.checkFrom === 'PRACT') return selections.selectedPractitioner;
  if (rule.checkFrom !== 'IN') return undefined;
  switch (rule.valueAttribute) {
    case 'practitioner':
      return selections.selectedPractitioner;
    case 'facility':
      return selectedFacilityId(selections);
    case 'speciality':
      return selections.selectedSpeciality;
    default:
      return undefined;
  }
}
