import type { Appointment } from '../../core/flows/booking-flow.types';
import type { RequestFlags } from '../../core/http/api-response.types';
import type { LocalizedText, Practitioner } from '../../core/master/master.types';

export interface ReselectParams {
  facilityId?: string;
  resourceId?: string;
  patientId?: string;
  /** "YYYY-MM-DDTHH:mm:ss" */
  consultDttm?: string;
  appointmenttype?: string;
}

export interface PastVisit extends Omit<ReselectParams, 'facilityId' | 'patientId'> {
  facility_id?: string;
  patient_id?: string;
}

/** A doctor at one facility, as the search finds him. */
export interface DiscoveredPractitioner {
  resourceId: string;
  resourceName: { names: LocalizedText };
  facilityId: string;
  specialityId: string;
  specialityDesc: { names: LocalizedText };
  speciality_long_desc?: string;
  schedulerControls?: Practitioner['schedulerControls'];
}

export interface UpcomingAppointments {
  appointments: Appointment[];
  /** The list is empty because it couldn't be loaded. */
  failed?: true;
}

/** A page with fewer than `perPage` appointments is the last one. */
export interface AppointmentPage {
  appointments: Appointment[];
  perPage: number;
}

export interface CancelParams {
  resourceId?: string;
  patientPersonId?: string;
  uhid?: string;
  facilityId?: string;
  clinicCode?: string;
  appointmentNumber: string;
  practitionerName?: string;
  specialityName?: string;
  patientName?: string;
}

export interface SlotQuery extends RequestFlags {
  /** "YYYY-MM-DD" */
  dates: string[];
  facilityId: string;
  practitionerId: string;
  visitType: string;
  isPackageConsultation?: boolean;
}

/** By date and clinic code: entries joined by ",". */
export type TimesByClinic = Record<string, Record<string, string>>;

/** A practitioner's free times at one facility. */
export interface SlotAvailability {
  /** Entries are "HH:mm". */
  slots?: TimesByClinic;
  forceBookingSlots?: TimesByClinic;
  /** Entries are "HH:mm#id". */
  actualSlotsWithSlotId?: TimesByClinic;
  /** Duty hours by date, "HH:mm-HH:mm". */
  slotFromToTime?: Record<string, string>;
}

export interface AvailabilityQuery extends RequestFlags {
  practitioners: string[];
  appointmentType?: string;
  facilities: string[];
  dates: string[];
  /** Lead time in hours, by facility. */
  offset: Record<string, number | string>;
  isPackageConsultation?: boolean;
}

export interface PractitionerAvailability {
  practitioner: string;
  /** Free slots by date. */
  daysAvailable?: Record<string, number>;
}

export interface QueueQuery extends RequestFlags {
  facilityID?: string;
  patientId?: string;
  encounterId?: string | null;
  apptRefnumb?: string;
}

export interface PolicyQuery extends RequestFlags {
  patientId: string;
  facilityId?: string;
  version?: string;
}

export interface PatientInsuranceDetails {
  patientId: string;
  /** The patient's billing options; the first is the current one. `settlememtInd` "C" means cash. */
  insuranceDetails?: { billingGrpId: string; billingGrpName: string; settlememtInd: string }[];
}

export interface RestrictionQuery extends RequestFlags {
  facilityId?: string;
  clinicCode?: string;
  patientIds: string[];
  [field: string]: unknown;
}

export interface PatientRestriction {
  patientId: string;
  ageRestricted?: boolean;
  genderRestricted?: boolean;
}
