import { Injectable, computed, inject, signal } from '@angular/core';
import { map } from 'rxjs';

import { AvailabilityApiService } from '../../visits/times/availability-api.service';
import { FacilityClock } from '../../visits/times/facility-clock';
import { timeUnits, visitFrom } from '../../visits/times/free-ranges';
import { dayOrToday, daysInMonth, monthOf, today } from '../../visits/times/slot-calendar';
import { isReadable } from '../../visits/times/slot-parsing';
import type { ServiceSlotChoice, ServiceTimeUnit } from '../../visits/times/service-time.types';
import { Load } from '../../shared/widgets/load-state/load';
import { type ServiceOrder, totalEstimatedTime } from './service-order';

/** When there is time for all services in one piece, month by month. It stays while the patient looks at the price. */
@Injectable()
export class ServiceTimes {
  private readonly api = inject(AvailabilityApiService);
  private readonly clock = inject(FacilityClock);

  private readonly order = signal<ServiceOrder | undefined>(undefined);
  readonly month = signal(monthOf(today()));
  readonly selectedDate = signal(today());
  readonly dates = computed(() => {
    const clinicToday = this.clock.today(this.facilityId());
    return daysInMonth(this.month()).filter((date) => date >= clinicToday);
  });
  /** Minutes. */
  readonly totalEstimatedTime = computed(() => {
    const order = this.order();
    return order ? totalEstimatedTime(order) : 0;
  });

  readonly reply = new Load(
    () => this.getSlotsForService(),
    () => false,
  );
  readonly freeDates = computed(() => this.dates().filter((date) => this.unitsOn(date).some(canBegin)));
  readonly fullDates = computed(() =>
    this.reply.value() ? this.dates().filter((date) => !this.freeDates().includes(date)) : [],
  );
  /** Those with which the visit can begin. */
  readonly units = computed(() => this.unitsOn(this.selectedDate()).filter(canBegin));

  begin(order: ServiceOrder): void {
    // A copy: the page changes its record in place.
    this.order.set({ ...order });
    this.chooseMonth(monthOf(dayOrToday(this.clock.today(this.facilityId()))));
  }

  refresh(): void {
    this.reply.load();
  }

  /** With its first day. */
  chooseMonth(month: string): void {
    this.month.set(month);
    this.selectedDate.set(this.dates()[0]);
    this.refresh();
  }

  chooseDate(date: string): void {
    if (monthOf(date) !== this.month()) this.chooseMonth(monthOf(date));
    this.selectedDate.set(date);
  }

  /** The visit that begins with this unit. Nothing when its time has passed meanwhile. */
  selectTime({ start }: ServiceTimeUnit): ServiceSlotChoice | undefined {
    const date = this.selectedDate();
    const units = this.unitsOn(date);
    const first = units.find((unit) => unit.start === start);
    const visit = first && visitFrom(units, first, { date, needed: this.totalEstimatedTime() });
    if (!visit) this.refresh();
    return visit;
  }

  private unitsOn(date: string): ServiceTimeUnit[] {
    const ranges = this.reply.value()?.actualSlots?.[date]?.[this.order()?.calendar?.clinicCode ?? ''];
    return timeUnits(ranges, { date, needed: this.totalEstimatedTime(), now: this.clock.now(this.facilityId()) });
  }

  private facilityId(): string | undefined {
    return this.order()?.selectedFacility.facilityId;
  }

  private getSlotsForService() {
    const { clinicCode, resourceId, resourceType } = this.order()!.calendar!;
    const query = {
      dates: this.dates(),
      facilityId: this.facilityId()!,
      practitionerId: resourceId,
      clinicCode,
      resourceType,
      isBackgroundProcess: true,
    };
    return this.api.getSlotsForPractitioner(query).pipe(
      map((reply) => {
        if (isReadable({ slots: reply.actualSlots ?? {}, forceBookingSlots: {} })) return reply;
        throw new Error('The free times can’t be read.');
      }),
    );
  }
}

const canBegin = ({ selectable }: ServiceTimeUnit) => selectable;
