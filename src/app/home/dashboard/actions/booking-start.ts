import { Injectable, inject } from '@angular/core';
import { Subscription } from 'rxjs';
import { BookingEntry } from '../../../booking/data/entry-rule';
import { BookingFlowStore } from '../../../core/flows/booking-flow.store';
import type { VisitType } from '../../../core/flows/booking-flow.types';

/** Starts a booking from the home page. Its clinics come nearest first, and the position can take seconds. */
@Injectable()
export class BookingStart {
  private readonly entry = inject(BookingEntry);
  private readonly flow = inject(BookingFlowStore);
  private waiting = Subscription.EMPTY;

  get isWaiting(): boolean {
    return !this.waiting.closed;
  }

  handleVideoNavigation(deeplink?: object): void {
    this.start('VIDEO', 'VIDEO', deeplink);
  }

  handleHospitalNavigation(deeplink?: object): void {
    this.start('HOSPITAL', 'CLINIC', deeplink);
  }

  private start(visit: VisitType, apptType: string, deeplink?: object): void {
    this.waiting = this.entry.start(visit, { deeplink }, { prepare: () => (this.flow.apptType = apptType) });
  }
}
