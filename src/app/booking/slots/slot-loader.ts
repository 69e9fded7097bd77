import { Injectable, type OnDestroy, computed, inject, signal } from '@angular/core';
import { type Observable, type Subscription, catchError, forkJoin, map, of } from 'rxjs';

import type { BookingSlot } from '../../core/flows/booking-flow.types';
import { Toasts } from '../../core/ui/toasts';
import type { LoadState } from '../../shared/widgets/load-state/load';
import { AvailabilityApiService } from '../../visits/times/availability-api.service';
import type { SlotAvailability, SlotQuery, TimesByClinic } from '../../visits/appointments/booking.types';
import { FacilityClock } from '../../visits/times/facility-clock';
import {
  type SlotList,
  findSlotId,
  hasSlot,
  isListed,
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
  private readonly toasts = inject(Toasts);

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

  private asked: { facilities: string[]; query: MonthQuery } | undefined;
  private answers: FacilityReply[] = [];
  private readonly slotIds = new Map<string, TimesByClinic | undefined>();
  private request: Subscription | undefined;

  /** Only the latest fetch counts: `done` of an earlier one is never called. */
  fetch(facilities: string[], query: MonthQuery, done?: () => void): void {
    this.fetchAgain = () => this.fetch(facilities, query, done);
    this.asked = { facilities, query };
    this.fetchingSlots.set(true);
    this.ask(facilities, query, (replies) => {
      this.take(query.dates, replies);
      this.fetchingSlots.set(false);
      done?.();
    });
  }

  /** As `CalendarDays` says. A facility that gives no answer keeps the times that it had. */
  refresh(done?: () => void): void {
    if (this.fetchingSlots() || !this.asked) return;
    const { facilities, query } = this.asked;
    const today = this.clock.today(facilities[0]);
    const dates = query.dates.filter((date) => date >= today);
    const before = this.answers;
    this.take(dates, before);
    // The answer is on its way: a slow server isn't asked with each look.
    if (this.request?.closed === false) return;
    this.ask(facilities, { ...query, dates }, (replies) => {
      const kept = replies.map((reply, index) => (isMissing(reply) ? before[index] : reply));
      this.take(dates, kept);
      done?.();
    });
  }

  /** Whether a time that is shown hasn't gone by meanwhile, which the patient is told. */
  isStillFree(slot: BookingSlot): boolean {
    const isFree = isListed(this.parse([slot.date], this.answers), slot);
    if (!isFree) void this.toasts.presentDangerToast('TIME#SLOT#UNAVAILABLE#MSG');
    return isFree;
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
    this.asked = undefined;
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

  private ask(facilities: string[], query: MonthQuery, take: (replies: FacilityReply[]) => void): void {
    this.request?.unsubscribe();
    const asked = facilities.map((facility) => this.getSlotsForSingleFacility(facility, query));
    this.request = forkJoin(asked).subscribe(take);
  }

  private getSlotsForSingleFacility(facility: string, query: MonthQuery): Observable<FacilityReply> {
    return this.api.getSlotsForPractitioner({ ...query, facilityId: facility, isBackgroundProcess: true }).pipe(
      map((reply) => ({ ...reply, facility })),
      catchError(() => of({ facility, failed: true })),
    );
  }

  private take(dates: string[], replies: FacilityReply[]): void {
    this.answers = replies;
    for (const { facility, actualSlotsWithSlotId } of replies) this.slotIds.set(facility, actualSlotsWithSlotId);
    if (replies.length > 1 || replies[0].slotFromToTime) {
      // Where several facilities name hours for a date, the first one's count.
      const hours = replies.reduce((earlier, reply) => ({ ...reply.slotFromToTime, ...earlier }), {});
      this.practDutyHours.set(parseDutyHours(hours));
    }
    this.slotList.set(this.parse(dates, replies));
    this.failed.set(replies.some(isMissing));
  }

  private parse(dates: string[], replies: FacilityReply[]): SlotList {
    const onTheirClocks = replies.map((reply) => ({ ...reply, ...this.clock.rulesOf(reply.facility) }));
    return parseSlots(dates, onTheirClocks);
  }
}

function isMissing(reply: FacilityReply): boolean {
  return !!reply.failed || !isReadable(reply);
}
