import type { Facility } from '../master/master.types';

/** An appointment as the server lists it; flags are the texts "true" and "false". */
export interface Appointment {
  appointmentId: string;
  apptGroupId?: string;
  appointmentType?: string;
  /** "YYYY-MM-DD HH:mm", the facility's wall time. */
  appointmentDateTime?: string;
  facilityId?: string;
  patientId?: string;
  [field: string]: unknown;
}

export interface BookingSelections {
  selectedPractitioner?: string;
  selectedFacility?: Facility;
  selectedSpeciality?: string;
  [field: string]: unknown;
}

/** The record of one booking while it is being made; empty before the first. */
export interface BookingFlow {
  resources?: unknown;
  appointmentType?: string;
  bookingType?: 'BOOK' | 'RESCHEDULE';
  bookingConcept?: string;
  prefillData?: BookingSelections;
  selectedAppointment?: Appointment;
  skipPatientSelect?: boolean;
  [field: string]: unknown;
}
