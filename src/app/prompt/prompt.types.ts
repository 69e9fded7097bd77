import type { Type } from '@angular/core';
import type { Appointment, InsuranceEntry, ValidationDetails } from '../core/flows/booking-flow.types';
import type { PolicySummary } from '../core/requests/policy.types';

/** What an opener tells the prompt; each type reads its own few. */
export interface PromptInputs {
  type: string;
  /** Only the body is drawn: no title bar and no close control. A page can so place it in its own view. */
  isManageInsurance?: boolean;
  policyDetails?: (ValidationDetails & PolicySummary) | null;
  policydata?: InsuranceEntry;
  /** The body of a failed reply, or the error record in it, as the server sent it. */
  errorInfo?: unknown;
  enableDontShowAgain?: boolean;
  /** Label keys of title and message. */
  header?: string;
  label?: string;
  message?: string;
  facilityInfo?: FacilityInfo;
  selectedAppointment?: Appointment;
}

/** Opening hours come as one text, or as days and hours. */
export interface FacilityInfo {
  facilityId: string;
  clinicDutyHours?: string;
  clinicAvailDays?: string;
  clinicAvailHours?: string;
  erDutyHours?: string;
  clinicERAvailDays?: string;
  clinicERAvailHours?: string;
}

/** An action word; true when the place of a check-in is right; nothing when the patient stepped back. */
export type PromptAnswer = string | true | undefined;

export interface PromptControl {
  label: string;
  /** What the prompt closes with. */
  answer?: string;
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
  hiddenBy?: string;
}

/** One kind of prompt. Texts are label keys, or the server's own words. */
export interface PromptType {
  title: string;
  picture?: string;
  /** In an arch of its colour, where there is no picture. */
  icon?: { src: string; tone?: 'warning' | 'success' | 'danger'; color?: string };
  heading?: string;
  text?: string;
  /** Shown below the texts; receives the prompt's inputs as `prompt`. */
  body?: Type<unknown>;
  /** The controls sleep until the patient has ticked the declaration. */
  declaration?: true;
  /** The text before the link "Call us", above the controls. */
  callStrip?: string;
  /** Below the controls: a text before that link, or a marked text that holds its own. */
  help?: { text: string; marked?: true };
  controls: PromptControl[];
  noCloseControl?: true;
  /** What the close control answers, where it isn't "NAVBACK". */
  closeWord?: string;
  /** A tap beside it doesn't close it. */
  insists?: true;
}
