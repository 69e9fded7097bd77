import { Injectable } from '@angular/core';

import type { BookingSelections, BookingSlot } from '../../core/flows/booking-flow.types';

/** The time last tapped in a booking. It outlives the slot page, which a step back or a sign-in takes away. */
@Injectable({ providedIn: 'root' })
export class TappedSlots {
  private readonly taps = new WeakMap<BookingSelections, { doctor?: string | null; slot: BookingSlot }>();

  remember(booking: BookingSelections, slot: BookingSlot): void {
    this.taps.set(booking, { doctor: booking.selectedPractitioner, slot });
  }

  /** Nothing once another doctor or clinic has been chosen. */
  recall(booking: BookingSelections, facilities: string[]): BookingSlot | undefined {
    const tap = this.taps.get(booking);
    const stands = tap && tap.doctor === booking.selectedPractitioner && facilities.includes(tap.slot.facility);
    return stands ? tap.slot : undefined;
  }
}
