import { Injectable, computed, signal } from '@angular/core';

import type { BookingSlot } from '../../core/flows/booking-flow.types';
import { FreeTimes } from '../../visits/times/free-times';
import type { ServiceSlotChoice, ServiceTimeUnit } from '../../visits/times/service-time.types';
import { isListed } from '../../visits/times/slot-parsing';
import { modeOf, neededMinutes, slotQuery, type PackageBooking } from './booking-mode';

/** When the package's visit can be: at home in units of time, else at the starts of a clinic or doctor. */
@Injectable()
export class PackageTimes extends FreeTimes {
  private readonly booking = signal<PackageBooking | undefined>(undefined);
  readonly isHomeVisit = computed(() => !!this.booking() && modeOf(this.booking()!).isHomeVisit);
  readonly slots = computed(() => this.slotsOn(this.selectedDate()));

  /** Asks anew; the day stays. */
  begin(booking: PackageBooking): void {
    // A copy: the page changes its record in place.
    this.booking.set({ ...booking });
    this.sought.set({ query: slotQuery(booking), needed: neededMinutes(booking) });
    this.show(this.selectedDate());
  }

  /** Shows them again; another patient's are asked for anew. */
  resume(booking: PackageBooking): void {
    if (this.booking()?.selectedPatient !== booking.selectedPatient) this.begin(booking);
  }

  override selectTime(unit: ServiceTimeUnit): ServiceSlotChoice | undefined {
    const visit = super.selectTime(unit);
    const clinic = this.sought().query.clinicCode;
    const choosenSlots = visit?.choosenSlots.map((each) => ({ ...each, clinic })) ?? [];
    return visit && { ...visit, duration: '', choosenSlots, clinic };
  }

  /** Nothing when it has gone by meanwhile, which the patient is told. */
  selectSlot(slot: BookingSlot): BookingSlot | undefined {
    this.dropPast();
    if (isListed(this.slotList(), slot)) return slot;
    this.tellGone();
    return undefined;
  }

  protected override isFree(date: string): boolean {
    return this.isHomeVisit() ? super.isFree(date) : this.slotsOn(date).length > 0;
  }

  /** Nobody is squeezed in beside the regular times. */
  private slotsOn(date: string): BookingSlot[] {
    return this.slotList().slots[date]?.combined ?? [];
  }
}
