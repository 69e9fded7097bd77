import { DestroyRef, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Subject, switchMap } from 'rxjs';
import { AppointmentChargesService } from '../../booking/data/appointment-charges.service';
import { AppointmentListsService } from '../../booking/data/appointment-lists.service';
import type { Appointment } from '../../core/flows/appointment.types';
import { TimeZones } from '../../core/settings/time-zones';
import { instantIn } from '../../core/util/dates';
import { PastFilter } from '../data/past-filter';
import { groupAppointments, type ListGroup } from './list-paging';
import type { TabContent } from './paged-list';

/** The upcoming appointments with their prices, by day. Lives as long as the list page. */
@Injectable()
export class UpcomingList implements TabContent {
  private readonly lists = inject(AppointmentListsService);
  private readonly charges = inject(AppointmentChargesService);
  private readonly past = inject(PastFilter);
  private readonly zones = inject(TimeZones);
  private readonly life = inject(DestroyRef);

  private readonly listed = new Subject<void>();
  private readonly fetched = new Subject<Appointment[]>();
  /** The server has named the appointments; their prices are still to come. */
  readonly listed$ = this.listed.asObservable();
  readonly fetched$ = this.fetched.asObservable();

  groups: ListGroup[] = [];
  fetching = false;
  failed = false;

  /** Does nothing while a load is under way. */
  load(): void {
    if (this.fetching) return;
    this.fetching = true;
    this.failed = false;
    this.lists
      .getUpcomingAppointments()
      .pipe(
        switchMap(({ appointments, failed }) => {
          this.failed = !!failed;
          if (!failed) this.listed.next();
          return this.charges.handleChargeDataForUpcomingAppointments(this.past.withoutPast(appointments));
        }),
        takeUntilDestroyed(this.life),
      )
      .subscribe((list) => {
        this.groups = groupAppointments(list, (facilityId) => this.todayAt(facilityId));
        this.fetching = false;
        this.fetched.next(list);
      });
  }

  clear(): void {
    this.groups = [];
  }

  private todayAt(facilityId: string | undefined): string {
    return instantIn(this.zones.getFacilityTimezone(facilityId), Date.now()).format('YYYY-MM-DD');
  }
}
