import { Injectable, inject } from '@angular/core';

import type { CalendarAppointment } from '../appointments/calendar-event';
import { NativeCalendarService } from '../appointments/device-calendar';
import { Toasts } from '../../core/ui/toasts';

const TOAST_MS = 3000;

/** A new appointment in the phone's calendar, once the patient has agreed. */
@Injectable({ providedIn: 'root' })
export class CalendarOffer {
  private readonly calendar = inject(NativeCalendarService);
  private readonly toasts = inject(Toasts);

  /** The request merged with its reply. */
  async addToCalendar(appointment: CalendarAppointment): Promise<void> {
    const added = await this.calendar.initAddCalendarEvent('APPT', appointment).catch(() => false);
    if (added) await this.toasts.getToastOnPosition('addedToCalendar', TOAST_MS);
  }
}
