import type { Type } from '@angular/core';
import type { Appointment, InsuranceEntry, ValidationDetails } from '../core/flows/booking-flow.types';

/** What an opener tells the prompt; each type reads its own few. */
export interface PromptInputs {
  type: string;
  /** Only the body is drawn: no title bar and no close control. A page can so place it in its own view. */
  isManageInsurance?: boolean;
  policyDetails?: ValidationDetails | null;
  policydata?: InsuranceEntry;
  /** Label keys of title and message. */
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
  icon?: { src: string; tone?: 'warning' | 'success' };
  heading?: string;
  text?: string;
  /** Shown below the texts; receives the prompt's inputs as `prompt`. */
  body?: Type<unknown>;
  controls: PromptControl[];
  /** What the close control answers, where it isn't "NAVBACK". */
  closeWord?: string;
  /** A tap beside it doesn't close it. */
  insists?: true;
}
