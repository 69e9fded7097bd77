import { Injectable, inject } from '@angular/core';
import { Subscription } from 'rxjs';
import { BookingEntry } from '../../../visits/appointments/booking-entry';

/** Starts a booking from the home page. Its clinics come nearest first, and the position can take seconds. */
@Injectable()
export class BookingStart {
  private readonly entry = inject(BookingEntry);
  private waiting = Subscription.EMPTY;

  get isWaiting(): boolean {
    return !this.waiting.closed;
  }

  handleVideoNavigation(deeplink?: object): void {
    this.waiting = this.entry.start('VIDEO', { deeplink });
  }

  handleHospitalNavigation(deeplink?: object): void {
    this.waiting = this.entry.start('HOSPITAL', { deeplink });
  }
}
