import { Injectable, inject } from '@angular/core';
import { type Observable, Subject, filter, map, switchMap, tap } from 'rxjs';
import { AppointmentChargesService } from '../../visits/appointments/appointment-charges.service';
import { AppointmentListsService } from '../../visits/appointments/appointment-lists.service';
import type { Appointment } from '../../core/flows/appointment.types';
import { TimeZones } from '../../core/settings/time-zones';
import { Load, type LoadState } from '../../shared/widgets/load-state/load';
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

  private readonly listed = new Subject<void>();
  private readonly fetched = new Subject<Appointment[]>();
  /** The server has named the appointments; their prices are still to come. */
  readonly listed$ = this.listed.asObservable();
  readonly fetched$ = this.fetched.asObservable();

  private readonly days = new Load(() => this.request());

  get groups(): ListGroup[] {
    return this.days.value() ?? [];
  }

  get fetching(): boolean {
    return this.days.busy();
  }

  state(): LoadState {
    return this.days.state();
  }

  /** Does nothing while a load is under way. */
  load(): void {
    if (!this.fetching) this.days.refresh();
  }

  clear(): void {
    this.days.clear();
  }

  private request(): Observable<ListGroup[]> {
    return this.lists.getUpcomingAppointments().pipe(
      filter(({ failed }) => !failed),
      tap(() => this.listed.next()),
      switchMap(({ appointments }) =>
        this.charges.handleChargeDataForUpcomingAppointments(this.past.withoutPast(appointments)),
      ),
      tap((list) => this.fetched.next(list)),
      map((list) => groupAppointments(list, (facilityId) => this.zones.getFacilityTimezone(facilityId))),
    );
  }
}
