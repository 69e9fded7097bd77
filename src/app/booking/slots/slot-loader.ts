import { Injectable, type OnDestroy, computed, inject, signal } from '@angular/core';
import { type Observable, type Subscription, catchError, forkJoin, map, of } from 'rxjs';

import type { BookingSlot } from '../../core/flows/booking-flow.types';
import type { LoadState } from '../../shared/widgets/load-state/load';
import { AvailabilityApiService } from '../../visits/times/availability-api.service';
import type { SlotAvailability, SlotQuery, TimesByClinic } from '../../visits/appointments/booking.types';
import { FacilityClock } from '../../visits/times/facility-clock';
import {
  type SlotList,
  findSlotId,
  hasSlot,
  isReadable,
  parseDutyHours,
  parseSlots,
} from '../../visits/times/slot-parsing';

type MonthQuery = Pick<SlotQuery, 'dates' | 'practitionerId' | 'visitType' | 'isPackageConsultation'>;

interface FacilityReply extends SlotAvailability {
  facility: string;
  failed?: boolean;
}

const NO_SLOTS: SlotList = { dates: [], slots: {} };

/** The free times of one month, at one facility or several. Each slot page has its own. */
@Injectable()
export class SlotLoader implements OnDestroy {
  private readonly api = inject(AvailabilityApiService);
  private readonly clock = inject(FacilityClock);

  readonly slotList = signal(NO_SLOTS);
  readonly practDutyHours = signal<Partial<Record<string, string[]>>>({});
  readonly fetchingSlots = signal(false);
  /** A facility's times are missing, so a day without any may still have some. */
  readonly failed = signal(false);
  readonly freeDates = computed(() => this.slotList().dates.filter((date) => hasSlot(this.slotList(), date)));
  /** While times are missing from the list, no day is said to have none. */
  readonly fullDates = computed(() => {
    const free = this.freeDates();
    return this.failed() ? [] : this.slotList().dates.filter((date) => !free.includes(date));
  });

  /** The latest fetch once more, with what its page does then. */
  fetchAgain = (): void => undefined;

  private readonly slotIds = new Map<string, TimesByClinic | undefined>();
  private request: Subscription | undefined;

  /** Only the latest fetch counts: `done` of an earlier one is never called. */
  fetch(facilities: string[], query: MonthQuery, done?: () => void): void {
    this.fetchAgain = () => this.fetch(facilities, query, done);
    this.request?.unsubscribe();
    this.fetchingSlots.set(true);
    this.request = forkJoin(facilities.map((facility) => this.getSlotsForSingleFacility(facility, query))).subscribe({
      next: (replies) => this.take(query.dates, replies),
      complete: () => {
        this.fetchingSlots.set(false);
        done?.();
      },
    });
  }

  stateOn(date: string): LoadState {
    if (this.fetchingSlots()) return 'loading';
    if (hasSlot(this.slotList(), date)) return 'content';
    return this.failed() ? 'failed' : 'empty';
  }

  /** Forgets the times of another booking. */
  clear(): void {
    this.request?.unsubscribe();
    this.fetchingSlots.set(false);
    this.failed.set(false);
    this.slotList.set(NO_SLOTS);
    this.practDutyHours.set({});
  }

  resolveSlotId(slot: BookingSlot): void {
    const slotId = findSlotId(this.slotIds.get(slot.facility), slot);
    if (slotId) slot.slotId = slotId;
  }

  ngOnDestroy(): void {
    this.request?.unsubscribe();
  }

  private getSlotsForSingleFacility(facility: string, query: MonthQuery): Observable<FacilityReply> {
    return this.api.getSlotsForPractitioner({ ...query, facilityId: facility, isBackgroundProcess: true }).pipe(
      map((reply) => ({ ...reply, facility })),
      catchError(() => of({ facility, failed: true })),
    );
  }

  private take(dates: string[], replies: FacilityReply[]): void {
    for (const { facility, actualSlotsWithSlotId } of replies) this.slotIds.set(facility, actualSlotsWithSlotId);
    if (replies.length > 1 || replies[0].slotFromToTime) {
      // Where several facilities name hours for a date, the first one's count.
      const hours = replies.reduce((earlier, reply) => ({ ...reply.slotFromToTime, ...earlier }), {});
      this.practDutyHours.set(parseDutyHours(hours));
    }
    const onTheirClocks = replies.map((reply) => ({
      ...reply,
      ...this.clock.rulesOf(reply.facility),
    }));
    this.slotList.set(parseSlots(dates, onTheirClocks));
    this.failed.set(replies.some((reply) => reply.failed || !isReadable(reply)));
  }
}
