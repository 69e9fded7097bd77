import type { Appointment, BookingReply } from '../../core/flows/booking-flow.types';
import type { RequestFlags } from '../../core/http/api-response.types';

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

export interface PackageCancelParams extends CancelParams {
  packageInfo?: object;
  subscriptionInfo?: object;
  encounterId?: string | null;
}

export interface HomeCareCancelParams {
  facilityId?: string;
  appointmentId: string;
  patientId?: string;
  /** With these three fields the whole series is cancelled. */
  isRecurringAppt?: true;
  groupId?: string;
  recurringAppointments?: string[];
}

export interface PackageRequest {
  charge?: number | string | null;
}

/** Asks a clinic for something without booking a time, such as a call. */
export interface ServiceRequestParams extends PackageRequest {
  /** It is paid with the request. */
  payment: boolean;
  /** What is asked for, in the language of `locale`; `directiveName` repeats it. */
  description?: string;
  personId: string | null;
  mobile?: string;
  email?: string;
  /** "YYYY-MM-DD" */
  preferredDate?: string;
  facilityName?: string;
  chargeCurrency?: string | null;
  patientName?: string;
  patientId: string;
  /** How the clinic is told, as the provider has configured it. */
  notify?: unknown;
  locale: string;
  directiveName?: string;
  /** In the patient's words. */
  packComment?: string | null;
}

export interface PackageRequestReply extends Partial<BookingReply> {
  reqId?: { request_id?: string };
}

export interface SlotQuery extends RequestFlags {
  /** "YYYY-MM-DD" */
  dates: string[];
  facilityId: string;
  practitionerId: string;
  /** Only for the times of a doctor, not for those of a service. */
  visitType?: string;
  isPackageConsultation?: boolean;
  clinicCode?: string;
  /** For the times of a service, not of a doctor. */
  resourceType?: string;
  resourceClass?: string;
  /** "Y" for a visit at home. */
  isHomecareApptYn?: string;
  patientId?: string;
  type?: string;
  directiveCode?: string;
  serviceCatalogue?: unknown;
}

/** By date and clinic code: entries joined by ",". */
export type TimesByClinic = Record<string, Record<string, string>>;

/** A practitioner's free times at one facility. */
export interface SlotAvailability {
  /** Entries are "HH:mm". */
  slots?: TimesByClinic;
  forceBookingSlots?: TimesByClinic;
  /** Of a team or a device, not of a doctor: entries are free ranges, "HH:mm-HH:mm". */
  actualSlots?: TimesByClinic;
  /** Entries are "HH:mm#id". */
  actualSlotsWithSlotId?: TimesByClinic;
  /** Duty hours by date, "HH:mm-HH:mm". */
  slotFromToTime?: Record<string, string>;
  facilityId?: string;
}

export interface AvailabilityQuery extends RequestFlags {
  practitioners: string[];
  appointmentType?: string;
  facilities: string[];
  dates: string[];
  /** Lead time in hours, by facility. */
  offset: Record<string, number | string>;
  /** The counts come for each facility. */
  getFacilityWiseData?: boolean;
  isPackageConsultation?: boolean;
}

export interface PractitionerAvailability {
  practitioner: string;
  /** Free slots by date. */
  daysAvailable?: Record<string, number>;
}

/** Free slots counted over the dates, for one facility. */
export interface FacilityAvailability {
  facilityId: string;
  count: number;
}

export interface SpecialityAtFacility {
  specialityId: string;
  facilityId: string;
}

/** Either `unAvailable` "Y", or the two times as "YYYY-MM-DD HH:mm". */
export interface NextAvailability extends SpecialityAtFacility {
  unAvailable?: string;
  nextAvailable?: string;
  endTime?: string;
}

export interface EmergencyQuery {
  facilityId: string;
  fromDate: string;
  toDate: string;
  restrictSlotYN?: string;
  spid?: unknown;
}

/** The doctors on duty, by clinic code. */
export type EmergencyDoctors = Partial<Record<string, { practId: string; [field: string]: unknown }[]>>;

export interface ActiveVisits {
  visits?: { patientId: string; specialityCode?: string; [field: string]: unknown }[];
}

export interface ExistingHomeCare {
  hasExistingHCAppt?: unknown;
  [field: string]: unknown;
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
  getPaientAppStructure?: unknown;
  /** All ways in which home care can be billed. */
  forHC?: true;
  version?: string;
}

export interface PatientInsuranceDetails {
  patientId: string;
  /** The patient's billing options; the first is the current one. */
  insuranceDetails?: BillingGroupEntry[];
}

export interface BillingGroupEntry {
  /** "X" is an insurance; all others are cash, and with "C" the patient is asked to link one. */
  settlememtInd: string;
  billingGrpId: string;
  billingGrpName: string;
  custGroupCode?: string;
  custGroupName?: string;
  /** The payer. */
  custCode?: string;
  custName?: string;
  policyName?: string;
  policyTypeCode?: string;
  policyNumber?: string;
  membershipNo?: string;
  policyStartDate?: string;
  policyExpiryDate?: string;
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
