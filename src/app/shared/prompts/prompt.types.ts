import type { Type } from '@angular/core';
import type { Appointment, InsuranceEntry, ValidationDetails } from '../../core/flows/booking-flow.types';
import type { LocalizedText } from '../../core/master/master.types';
import type { PackageReference } from '../../core/master/package-catalogue';
import type { PermissionCode } from '../../core/permissions/permission.types';
import type { PolicySummary } from '../../core/requests/policy.types';
import type { LinkedPatient } from '../../core/session/session.types';
import type { PackageRecord } from '../../core/translate/master-translate.pipe';

/** What an opener tells the prompt; each type reads its own few. */
export interface PromptInputs {
  type: string;
  /** Only the body is drawn: no title bar and no close control. A page can so place it in its own view. */
  isManageInsurance?: boolean;
  policyDetails?: (ValidationDetails & PolicySummary) | null;
  policydata?: InsuranceEntry & VisitPolicy;
  /** The body of a failed reply, or the error record in it, as the server sent it. */
  errorInfo?: unknown;
  enableDontShowAgain?: boolean;
  /** Label keys of title and message. */
  header?: string;
  label?: string;
  message?: string;
  facilityInfo?: FacilityInfo;
  selectedAppointment?: Appointment;
  /** For whom it is asked, where there is no appointment yet. */
  patientName?: string;
  /** The clinics near the patient, the nearest first. */
  locationData?: { facilityId: string }[];
  visitOptions?: VisitOptions;
  groupedServices?: { groupName?: LocalizedText | null; includedServices?: PackageReference[] };
  selectedPackage?: { instructions?: LocalizedText | null };
  doctorService?: {
    serviceDesc?: string;
    totalAmount?: number | string | null;
    careElement?: PromptCareElement | null;
  };
  careElement?: PromptCareElement & { name?: string; serviceCost?: number | string | null };
  /** Handed back in the answer. */
  address?: object;
}

/** The insurance of a past visit. */
interface VisitPolicy {
  billingGroup?: string;
  policyNo?: string;
  insValidTo?: string;
}

export interface VisitOptions {
  /** "CLINIC", "HOMECARE" */
  modeOfVisits?: string[];
  patient?: LinkedPatient;
  package?: PackageRecord;
  /** Without the words about a package. */
  hideFooter?: boolean;
}

/** What master data tells of a service. */
export interface PromptCareElement {
  samples?: { desc?: string }[] | null;
  instructions?: LocalizedText | null;
  hcInstructions?: unknown;
  /** HTML */
  conceptDesc?: string | null;
  /** The patient has opened the whole text. */
  isPrerequisiteAppl?: boolean;
}

/** Opening hours come as one text, or as days and hours. */
export interface FacilityInfo {
  facilityId: string;
  contactNo?: string;
  clinicDutyHours?: string;
  clinicAvailDays?: string;
  clinicAvailHours?: string;
  erDutyHours?: string;
  clinicERAvailDays?: string;
  clinicERAvailHours?: string;
}

/** An action word; true when the place of a check-in is right; nothing when the patient stepped back. */
export type PromptAnswer = string | boolean | undefined;

/** What the prompts about a saved address answer. */
export interface AddressAnswer {
  address?: object;
  edit?: true;
  /** To be deleted, after one more question. */
  confirm?: true;
  delete?: true;
}

export interface PromptControl {
  label: string;
  /** What the prompt closes with. */
  answer?: string | AddressAnswer;
  /** Calls the contact centre instead, and the prompt stays. */
  dials?: true;
  /** Also notes on the device that the loyalty consent is not to be offered again. */
  dontShowAgain?: true;
  /** The second choice. */
  outlined?: true;
  danger?: true;
  /** Shares a line with the other small ones. */
  small?: true;
  icon?: string;
  /** Left out while this permission code is on. */
  hiddenBy?: PermissionCode;
}

/** One kind of prompt. Texts are label keys, or the server's own words. */
export interface PromptType {
  title: string | LocalizedText;
  picture?: string;
  /** In an arch of its colour, where there is no picture. */
  icon?: { src: string; tone?: 'warning' | 'success' | 'danger'; color?: string };
  heading?: string;
  /** For whom it is asked. */
  patientName?: string;
  text?: string;
  /** Fill the text's placeholders. */
  parameters?: Record<string, unknown> | null;
  /** Shown below the texts, and fetched with the question; receives the prompt's inputs as `prompt`. */
  body?: () => Promise<Type<unknown>>;
  /** The controls sleep until the patient has ticked the declaration. */
  declaration?: true;
  /** The text before the link "Call us", above the controls. */
  callStrip?: string;
  /** Below the controls: a text before that link, or a marked text that holds its own. */
  help?: { text: string; marked?: true };
  controls: PromptControl[];
  noCloseControl?: true;
  /** What the close control answers, where it isn't "NAVBACK"; an empty word stands for nothing. */
  closeWord?: string;
  /** A tap beside it doesn't close it. */
  insists?: true;
}

/** Where an opener wants it otherwise than the type. */
export interface PromptOptions {
  insists?: boolean;
  /** Answers while the sheet still closes: a browser opens a new tab only with the tap. */
  inTap?: boolean;
}
