import { Injectable, inject } from '@angular/core';
import { AnalyticsPort } from '../../core/platform/analytics';
import { isVideo, type Booking } from './booking-bodies';

/** The steps of a checkout, under the category of its kind of visit. */
@Injectable({ providedIn: 'root' })
export class BookingAnalytics {
  private readonly analytics = inject(AnalyticsPort);

  track(booking: Booking, action: string, data?: object): void {
    const category = isVideo(booking) ? 'Online Consultation' : 'Clinic Appointments';
    this.analytics.analyticsTrackEvent(category, action, data);
  }
}
