import { Injectable, inject } from '@angular/core';

import { BookingEntry } from '../visits/appointments/booking-entry';
import { Practitioners } from '../core/master/practitioners';
import { AnalyticsPort } from '../core/platform/analytics';
import { FixedAnswers } from '../core/settings/fixed-answers';

/** When no doctor is free now: the ways to a video visit at a time of the patient's choice. */
@Injectable({ providedIn: 'root' })
export class VideoHandOff {
  private readonly entry = inject(BookingEntry);
  private readonly practitioners = inject(Practitioners);
  private readonly analytics = inject(AnalyticsPort);
  private readonly answers = inject(FixedAnswers);

  /** Instead of waiting for a doctor: books a video visit with one of any speciality. */
  bookVideoAppt(): void {
    this.analytics.analyticsTrackEvent('Online Consultation', 'online_consultation_button');
    this.entry.start('VIDEO', undefined, { bookedType: 'ONSPOT' });
  }

  /** Instead of another doctor than the patient's own: books a video visit with one of the same speciality. */
  handleVideoNavigation(specialityCode?: string): void {
    const speciality = this.practitioners.getSpecialityBySpecId(specialityCode);
    this.entry.start('VIDEO', speciality ? { deeplink: { speciality } } : undefined);
  }

  /** From the status page, whatever pages the configuration has for video visits. */
  bookFromStatus(): void {
    this.entry.start('VIDEO', undefined, { page: this.answers.getBookingConcept() });
  }
}
