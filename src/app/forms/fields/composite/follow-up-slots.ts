import { InjectionToken } from '@angular/core';
import type { Observable } from 'rxjs';

import type { LocalizedText } from '../../../core/master/master.types';
import type { FormPatient } from '../../model/form.types';

export interface FollowUpSlot {
  /** The text shown. */
  value: string;
  /** Its start time before the first "-". */
  key: string;
  clinicCode: string;
}

export interface FollowUpSearch {
  visitType: string;
  /** ISO 8601 with offset. */
  start: string;
  end: string;
  patient: FormPatient;
}

/** The days in display order as "DD MM YYYY", and the slots of each. */
export interface FollowUpDays {
  dates: string[];
  slots: Record<string, FollowUpSlot[] | undefined>;
}

export interface FollowUpBooking {
  clinicCode: string;
  visitType: string;
  /** "YYYY-MM-DD" and "HH:mm" */
  date: string;
  time: string;
  key: string;
  patient: FormPatient;
}

/** Books follow-up visits from inside a form. */
export interface FollowUpSlots {
  getVisitTypes(patient: FormPatient): Observable<{ value: string; name: LocalizedText }[]>;
  getSlots(search: FollowUpSearch): Observable<FollowUpDays>;
  /** Yields the reference number. */
  book(booking: FollowUpBooking): Observable<string>;
  cancel(apptRefNumber: string): Observable<unknown>;
}

/** No server operation gives such slots yet: without a provider, forms offer no follow-up visit. */
export const FOLLOW_UP_SLOTS = new InjectionToken<FollowUpSlots>('FOLLOW_UP_SLOTS');
