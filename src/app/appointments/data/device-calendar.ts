import { Injectable } from '@angular/core';

type EventKind = 'APPT' | 'RESCHEDULE' | 'QUICKADD' | 'STORAGE';

/** The device's calendar as its callers see it. Every answer tells whether an event was found or changed. */
export interface CalendarPort {
  /** Asks the patient first. */
  initAddCalendarEvent(kind: EventKind, appointment: object): Promise<boolean>;
  changeEvent(kind: EventKind, previous: object | undefined, next: object): Promise<boolean>;
  removeCalendarEvent(kind: EventKind, appointment: object): Promise<boolean>;
  checkEventExists(appointment: object): Promise<boolean>;
}

const NO_EVENT = () => Promise.resolve(false);

/** A device without a calendar: the patient is asked nothing, since no answer could be carried out. */
@Injectable({ providedIn: 'root' })
export class NativeCalendarService implements CalendarPort {
  readonly initAddCalendarEvent: CalendarPort['initAddCalendarEvent'] = NO_EVENT;
  readonly changeEvent: CalendarPort['changeEvent'] = NO_EVENT;
  readonly removeCalendarEvent: CalendarPort['removeCalendarEvent'] = NO_EVENT;
  readonly checkEventExists: CalendarPort['checkEventExists'] = NO_EVENT;
}
