import { Injectable, computed, inject, signal } from '@angular/core';
import { map } from 'rxjs';

import { AvailabilityApiService } from '../../visits/times/availability-api.service';
import type { SlotAvailability } from '../../visits/appointments/booking.types';
import { FacilityClock } from '../../visits/times/facility-clock';
import { timeUnits, visitFrom } from '../../visits/times/free-ranges';
import { dayOrToday, daysInMonth, monthOf, today } from '../../visits/times/slot-calendar';
import { hasSlot, isReadable, parseSlots } from '../../visits/times/slot-parsing';
import type { ServiceSlotChoice, ServiceTimeUnit } from '../../visits/times/service-time.types';
import { Load, type Loadable } from '../../shared/widgets/load-state/load';
import { modeOf, neededMinutes, slotQuery, type PackageBooking } from './booking-mode';

/** When the package's visit can be, month by month. They stay while the patient looks at the price. */
@Injectable()
export class PackageTimes {
  private readonly api = inject(AvailabilityApiService);
  private readonly clock = inject(FacilityClock);

  private readonly booking = signal<PackageBooking | undefined>(undefined);
  readonly month = signal(monthOf(today()));
  readonly selectedDate = signal(today());
  readonly dates = computed(() => daysInMonth(this.month()));
  readonly isHomeVisit = computed(() => !!this.booking() && modeOf(this.booking()!).isHomeVisit);

  private readonly reply = new Load(() => this.ask());
  private readonly slotList = computed(() => {
    const rules = this.clock.rulesOf(this.booking()?.choosenFacility.facilityId);
    const times = { ...readable(this.reply.value()), ...rules };
    return parseSlots(this.reply.value() ? this.dates() : [], [times]);
  });
  readonly freeDates = computed(() => this.slotList().dates.filter((date) => hasSlot(this.slotList(), date)));
  readonly fullDates = computed(() => this.slotList().dates.filter((date) => !this.freeDates().includes(date)));
  readonly slots = computed(() => this.slotList().slots[this.selectedDate()]?.combined ?? []);
  readonly units = computed(() => {
    const { choosenFacility: group } = this.booking() ?? {};
    const ranges = this.reply.value()?.actualSlots?.[this.selectedDate()]?.[group?.clinicCode ?? ''];
    const now = this.clock.now(group?.facilityId);
    return timeUnits(ranges, { date: this.selectedDate(), needed: this.needed(), now });
  });
  readonly times: Loadable = {
    state: () => {
      const state = this.reply.state();
      if (state !== 'content') return state;
      return (this.isHomeVisit() ? this.units() : this.slots()).length ? 'content' : 'empty';
    },
    load: () => this.reply.load(),
  };

  /** Asks anew; the day stays. */
  begin(booking: PackageBooking): void {
    // A copy: the page changes its record in place.
    this.booking.set({ ...booking });
    const clinicToday = this.clock.today(booking.choosenFacility.facilityId);
    if (this.selectedDate() <= today()) this.selectedDate.set(dayOrToday(clinicToday));
    this.showMonth(monthOf(this.selectedDate()));
  }

  /** Shows them again; another patient's are asked for anew. */
  resume(booking: PackageBooking): void {
    if (this.booking()?.selectedPatient !== booking.selectedPatient) this.begin(booking);
  }

  chooseMonth(month: string): void {
    this.showMonth(month);
    this.selectedDate.set(this.dates()[0]);
  }

  chooseDate(date: string): void {
    this.selectedDate.set(date);
    if (monthOf(date) !== this.month()) this.showMonth(monthOf(date));
  }

  /** The visit that begins with this unit; nothing when it can't. */
  choiceOf(unit: ServiceTimeUnit): ServiceSlotChoice | undefined {
    const clinic = this.booking()?.choosenFacility.clinicCode;
    const visit = visitFrom(this.units(), unit, { date: this.selectedDate(), needed: this.needed() });
    if (!visit) return undefined;
    const choosenSlots = visit.choosenSlots.map((each) => ({ ...each, clinic }));
    return { ...visit, duration: '', choosenSlots, clinic };
  }

  private showMonth(month: string): void {
    this.month.set(month);
    this.reply.load();
  }

  private needed(): number {
    return neededMinutes(this.booking() ?? {});
  }

  private ask() {
    const query = { ...slotQuery(this.booking()!, this.dates()), isBackgroundProcess: true };
    return this.api.getSlotsForPractitioner(query).pipe(
      map((reply) => {
        if (!isReadable(readable(reply))) throw new Error('The free times can’t be read.');
        return reply;
      }),
    );
  }
}

/** Nobody is squeezed in beside the regular times. */
function readable(reply: SlotAvailability | undefined) {
  return { slots: reply?.slots ?? {}, forceBookingSlots: {} };
}
