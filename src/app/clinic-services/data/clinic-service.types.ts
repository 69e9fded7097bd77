import type { Appointment, ServiceAmounts } from '../../core/flows/appointment.types';
import type { LocalizedText } from '../../core/master/master.types';
import type { LinkedPatient } from '../../core/session/session.types';
import type { HomeCareOffering } from '../../visits/appointments/offering';
import type { ServiceSlotChoice } from '../../visits/times/service-time.types';

// Records keep the names that the servers write. Times are "HH:mm", dates "YYYY-MM-DD" unless a type says otherwise.

type Amount = number | string;

/** A past visit with services that the doctor has ordered and nobody has booked yet. */
export interface UnbilledEncounter {
  encounterId: string;
  /** The patient's hospital number. */
  patientId: string;
  /** All that follows from the visit happens there. */
  facilityId: string;
  episodeType?: string;
  /** "YYYY-MM-DD HH:mm" */
  visitDate?: string;
  practitionerId?: string;
  practitionerName?: string;
  practitionerLocalName?: LocalizedText;
  orderedByName?: string;
  clinicCode?: string;
  clinicName?: string;
  /** A label key that stands for a missing clinic name. */
  serviceCode?: string;
  patientName?: string;
  /** Either of the two may say "CASH". */
  billingGroup?: string;
  billingGroupId?: string;

  // Noted when it is listed.
  patientDetails?: LinkedPatient;
  resourceAvatarURL?: string | null;
  viewType?: 'DOCRECSERVICELIST';

  // Noted from the insurer's answer.
  insuranceEligibility?: string;
  payerGroupCode?: string;
  insValidTo?: string;
  policyNo?: string;

  /** The last try to pay for it, or to book it, has failed. */
  paymentError?: boolean;
  [field: string]: unknown;
}

/** What the insurer has answered so far. */
export type ApprovalCode = 'A' | 'R' | 'P' | 'S' | 'C' | 'H' | 'X' | 'E' | 'IE';

/** One service that a doctor has recommended. */
export interface RecommendedService extends ServiceAmounts {
  /** The directive that it belongs to. */
  orderCategory?: string;
  orderTypeCode?: string;
  directiveDesc?: string;
  catalogueCode: string;
  serviceDesc?: string;
  facilityId?: string;
  patientId?: string;
  /** An `ApprovalCode`, or one that the app doesn't know. */
  approvalStatusCode?: string;
  taxAmt?: Amount;
  unadjustedDeposit?: Amount;
  /** "Y": it isn't listed, but counts and is booked with the others. */
  hideHomecareDirectSelection?: string;

  // Noted by the app.
  careElement?: CareElement;
  totalAmount?: number;
  serviceDuration?: string;
  maxServiceDuration?: string;
  servicetimehm?: string;
  /** As `directiveOf` tells it: the group in which it is listed. */
  subDirectiveCode?: string;
  selected?: boolean;
  [field: string]: unknown;
}

/** What the catalogue says of a service: how long it takes, and on whose calendar it is booked. */
export interface CareElement extends ServiceAmounts {
  code?: string;
  directiveCode?: string;
  /** Minutes. */
  serviceTime?: Amount;
  servicetimehm?: string;
  packageCalendarClinic?: string;
  packageCalendarResourceClass?: string;
  packageCalendarResourceCode?: string;
  samples?: { desc?: string }[];
  instructions?: { locale: string; instruction?: string }[];
  /** HTML */
  conceptDesc?: string;
  hcInstructions?: unknown;
  isPrerequisiteAppl?: boolean;
  [field: string]: unknown;
}

/** The recommended services of one directive, as one appointment. */
export interface DirectiveGroup {
  expandSubItems: boolean;
  orderTypeCode?: string;
  directiveDesc?: string;
  facilityId?: string;
  selectedAll: true;
  /** These three name the directive's calendar; without them it can't be booked. */
  resourceClass?: string;
  resourceCode?: string;
  clinicCode?: string;
  iconState: 'checkedbox' | 'checkmultiple';
  selectedCount: number;
}

/** Minutes, as text. The first two are equal. */
export interface DirectiveDuration {
  maxServiceDuration: string;
  serviceDuration: string;
  averageDuration: string;
}

/** When the services of one directive are done. */
export interface RecommendedSlot {
  start: string;
  end: string;
  date: string;
  /** How many free ranges it takes. */
  slotCount: number;
  /** Their minutes. */
  serviceDuration: number;
  /** It overlaps another directive's. */
  conflict?: boolean;
  /** The server couldn't keep it. */
  isSlotBlockErr?: boolean;
  /** Perhaps only because it keeps it for an earlier try of the patient's. */
  mayBeOwnHold?: boolean;
}

/** Asks the server to keep the time of one directive while the patient pays. */
export interface ServiceSlotBlock {
  facilityId: string;
  patientId?: string;
  appointmentDate?: string;
  appointmentTime: string;
  noOfSlots: number;
  clinicCode?: string;
  practId?: string;
  directiveCode: string;
}

/** By directive code: what the server keeps for this order. */
export type HeldSlots = Record<string, { blockId: string; blockedExpiryDateTime?: string; facilityId: string }>;

/** An emergency visit as the hospital lists it. */
export interface ErVisit {
  /** "YYYY-MM-DD HH:mm" */
  dttm?: string;
  facilityId?: string;
  /** The patient's number, in one of these. */
  uhid?: string;
  patientId?: string;
  billingGroupCode?: string;
  paidAmount?: Amount;
  totalAmount?: Amount;
  receiptNo?: string;
  _headerType?: 'ER';
  _serviceStatus?: Appointment['_serviceStatus'];
  [field: string]: unknown;
}

/** One service that a clinic offers to everybody. */
export interface ClinicServiceDirective {
  directiveCode: string;
  /** Spelt as the server does. */
  direciveGroupCode?: string;
  directiveGroupLocale?: { names?: LocalizedText };
  localNames?: LocalizedText;
  /** "*ALL": every facility. */
  facilityId?: string;
  clinicCode?: string;
  /** The longest visit, in minutes. */
  serviceDuration?: Amount;
  service?: string;

  // Noted by the app.
  icon?: string;
  iconPrimary?: string;
  [field: string]: unknown;
}

export interface ClinicServiceGroup {
  code: string;
  /** One for each directive code. */
  services: ClinicServiceDirective[];
}

/** What home hands to the page of the clinic services. */
export interface ClinicServiceOptions {
  services?: ClinicServiceGroup[];
  selectedService?: ClinicServiceGroup;
  /** The whole list, with every facility of each service. */
  allServices?: ClinicServiceDirective[];
  /** Begins with the emergency check. */
  erVisit?: true;
}

/** The clinic service of a listed appointment. */
export interface ClinicServiceSelection {
  apptDtl: Appointment;
  clinicCode?: string;
  concepts: { code?: string; [field: string]: unknown }[];
  directiveCode?: string;
  service?: string;
  directiveGroupCode?: string;
  serviceList?: HomeCareOffering[];
}

/** What the page of such an appointment shows of its order. */
export interface ClinicServiceResources {
  slot: Pick<ServiceSlotChoice, 'date' | 'time' | 'startTime'>;
  serviceList: HomeCareOffering[];
}

/** One ordered service of a listed appointment. */
export interface OrderDetail {
  category: string;
  service?: string;
  amount?: Amount;
  [field: string]: unknown;
}

/** A listed appointment for recommended services. */
export interface ServiceAppointmentDetails {
  appointmentNo?: string;
  appointmentType?: string;
  /** "YYYY/MM/DD HH:mm:ss" */
  appointmentDateTime?: string;
  encounterId?: string;
  facilityId?: string;
  facilityName?: string;
  personId?: string;
  patientName?: string;
  practitionerId?: string;
  practitionerName?: string;
  resourceAvatarURL?: string;
  clinicName?: string;
  patientId?: string;
  patientDetails?: LinkedPatient;
  /** By category, in the order of the visit. */
  groupOrderDetails: { category: string; expandSubItems: boolean; values: OrderDetail[] }[];
  totalAmount: number;
  /** Who pays: an insurer, or "CASH". */
  billingGroup?: string;
}
