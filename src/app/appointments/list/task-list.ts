import { Injectable, inject } from '@angular/core';

import { AvailabilityApiService } from '../../visits/times/availability-api.service';
import type { Appointment } from '../../core/flows/appointment.types';
import { Load, type LoadState } from '../../shared/widgets/load-state/load';
import type { ListGroup } from './list-paging';
import type { TabContent } from './paged-list';

/** The home-care orders that are still to be completed. Lives as long as the list page. */
@Injectable()
export class TaskList implements TabContent {
  private readonly times = inject(AvailabilityApiService);

  private readonly tasks = new Load(() => this.times.getInprocessTask());

  /** All under one head, which has no date. */
  get groups(): ListGroup[] {
    const list = this.tasks.value() as Appointment[] | undefined;
    return list?.length ? [{ date: '', list }] : [];
  }

  get fetching(): boolean {
    return this.tasks.busy();
  }

  state(): LoadState {
    return this.tasks.state();
  }

  load(): void {
    this.tasks.refresh();
  }

  clear(): void {
    this.tasks.clear();
  }
}
