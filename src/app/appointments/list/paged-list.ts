import type { Observable, Subscription } from 'rxjs';
import type { AppointmentPage } from '../../booking/data/booking.types';
import type { Appointment } from '../../core/flows/appointment.types';
import type { Loadable, LoadState } from '../../shared/widgets/load-state/load';
import { appendByMonth, isLastPage, type ListGroup } from './list-paging';

/** What a tab of the list shows. */
export interface TabContent extends Loadable {
  readonly groups: ListGroup[];
  readonly fetching: boolean;
  /** Loads it from its beginning; what is shown stays until the answer is there. */
  load(): void;
  clear(): void;
}

/** A long list that the server gives page by page. */
export class PagedList implements TabContent {
  groups: ListGroup[] = [];
  /** The last one that arrived. */
  page = 0;
  last = false;
  fetching = false;
  failed = false;

  private request: Subscription | undefined;

  constructor(
    private readonly getPage: (page: number, inBackground: boolean) => Observable<AppointmentPage>,
    private readonly belongs: (appointment: Appointment) => boolean = () => true,
  ) {}

  get hasMore(): boolean {
    return this.page > 0 && !this.last;
  }

  state(): LoadState {
    if (this.groups.length) return 'content';
    if (this.failed) return 'failed';
    return this.fetching || !this.page ? 'loading' : 'empty';
  }

  load(): void {
    this.fetch(1);
  }

  /** The next page, also after it has failed. */
  fetchContent(): void {
    if (this.hasMore && !this.fetching) this.fetch(this.page + 1);
  }

  clear(): void {
    this.request?.unsubscribe();
    Object.assign(this, { groups: [], page: 0, last: false, fetching: false, failed: false });
  }

  private fetch(page: number): void {
    // A page that is still on its way would be added to the list that replaces its own.
    this.request?.unsubscribe();
    this.fetching = true;
    this.failed = false;
    this.request = this.getPage(page, page > 1).subscribe({
      next: (reply) => {
        this.take(page, reply);
        this.fetching = false;
      },
      error: () => {
        this.fetching = false;
        this.failed = true;
      },
    });
  }

  private take(page: number, reply: AppointmentPage): void {
    const arrived = reply.appointments.filter(this.belongs);
    const shown = this.groups.flatMap(({ list }) => list);
    const beginsAlike = arrived.every(({ appointmentId }, index) => appointmentId === shown[index]?.appointmentId);
    if (page === 1 && this.page > 1 && !isLastPage(reply) && beginsAlike) {
      // Nothing has moved, so the later pages stay: who comes back from one of their visits finds his place.
      this.groups = appendByMonth([], [...arrived, ...shown.slice(arrived.length)]);
      return;
    }
    this.groups = appendByMonth(page === 1 ? [] : this.groups, arrived);
    this.page = page;
    this.last = isLastPage(reply);
  }
}
