import { Injectable, computed, inject, signal } from '@angular/core';
import { map } from 'rxjs';

import type { SlotAvailability } from '../../visits/appointments/booking.types';
import { FacilityClock } from '../../visits/times/facility-clock';
import { timeUnits, visitFrom } from '../../visits/times/free-ranges';
import { isRecord } from '../../core/http/expects';
import { ExpressClinicsService } from '../../core/requests/express-clinics.service';
import { datesFrom } from '../../core/util/dates';
import type { ServiceTimeUnit } from '../../visits/times/service-time.types';
import { Load, type Loadable } from '../../shared/widgets/load-state/load';
import type { ExpressSlot } from './bodies';

interface Calendar {
  practitionerId: string;
  facilityId: string;
  clinicCode: string;
  /** Minutes that the visit takes. */
  needed: number;
}

const DAYS = 10;

/** When an express clinic has time for the chosen services, in the next days. */
@Injectable()
export class ExpressTimes {
  private readonly api = inject(ExpressClinicsService);
  private readonly clock = inject(FacilityClock);

  private readonly calendar = signal<Calendar | undefined>(undefined);
  readonly dates = signal<string[]>([]);
  readonly selectedDate = signal('');
  private readonly reply = new Load(() => this.ask());

  private readonly units = computed(() => {
    const { facilityId, clinicCode = '', needed = 0 } = this.calendar() ?? {};
    const free = this.reply.value()?.actualSlots;
    const now = this.clock.now(facilityId);
    const unitsOn = (date: string) => timeUnits(free?.[date]?.[clinicCode], { date, needed, now });
    return new Map(this.dates().map((date) => [date, unitsOn(date)]));
  });
  /** Those of the chosen date with which the visit can begin. */
  readonly starts = computed(() => this.startsOn(this.selectedDate()));
  readonly freeDates = computed(() => this.dates().filter((date) => this.startsOn(date).length));
  readonly fullDates = computed(() =>
    this.reply.value() ? this.dates().filter((date) => !this.freeDates().includes(date)) : [],
  );
  readonly times: Loadable = {
    state: () => {
      const state = this.reply.state();
      return state === 'content' && !this.starts().length ? 'empty' : state;
    },
    load: () => this.reply.load(),
  };

  /** Asks anew, and begins with today. */
  begin(calendar: Calendar): void {
    const dates = datesFrom(this.clock.today(calendar.facilityId), DAYS);
    this.calendar.set(calendar);
    this.dates.set(dates);
    this.selectedDate.set(dates[0]);
    this.reply.load();
  }

  /** The visit that begins with this unit; nothing when it can't. */
  slotFrom(unit: ServiceTimeUnit): ExpressSlot | undefined {
    const { facilityId: facility, clinicCode: clinic, needed } = this.calendar()!;
    const date = this.selectedDate();
    const visit = visitFrom(this.units().get(date) ?? [], unit, { date, needed });
    return visit && { ...visit, duration: needed, facility, clinic };
  }

  private startsOn(date: string): ServiceTimeUnit[] {
    return (
      this.units()
        .get(date)
        ?.filter(({ selectable }) => selectable) ?? []
    );
  }

  private ask() {
    const { practitionerId, facilityId } = this.calendar()!;
    const body = { practitionerId, facilityId, dates: this.dates(), isBackgroundProcess: true };
    return this.api.getExpressClinicsSlots<Pick<SlotAvailability, 'actualSlots'>>(body).pipe(
      map((reply) => {
        if (!isRecord(reply.actualSlots)) throw new Error('The free times can’t be read.');
        return reply;
      }),
    );
  }
}
