import { Injectable, Injector, inject } from '@angular/core';
import { defer, switchMap, tap } from 'rxjs';
import type { CarePlan } from '../../../care-plans/data/care-plan.types';
import { TaskStatusService } from '../../../care-plans/data/task-status';
import { Load } from '../../../shared/widgets/load-state/load';
import type { LinkedPatient } from '../../../core/session/session.types';
import { DashboardState } from '../dashboard.state';
import { isOffered } from '../render/element-rules';

/** Fetches the care plans with something to do, for their card. */
@Injectable()
export class CarePlansLoader {
  private readonly dashboard = inject(DashboardState);
  private readonly tasks = inject(TaskStatusService);
  private readonly injector = inject(Injector);

  /** The count of recorded tasks, and the family, when the last load began. */
  private loadedAt: number | undefined;
  private loadedFor: LinkedPatient[] | undefined;

  /** Only how it went: the list is the dashboard's. */
  readonly plans = new Load(
    () =>
      defer(() => import('../../../care-plans/data/care-plan.service')).pipe(
        switchMap((m) => this.injector.get(m.CarePlanService).getDueCarePlansForPerson()),
        tap((plans) => (this.dashboard.careplans = plans.sort(newestFirst))),
      ),
    () => false,
  );

  get isOffered(): boolean {
    return isOffered('CAREPLAN', this.dashboard);
  }

  /** No list has arrived and none is on its way, or a task has been recorded or the family has changed since. */
  get isStale(): boolean {
    const hasChanged = this.loadedAt !== this.tasks.changeCount() || this.loadedFor !== this.dashboard.linkedPatients;
    return hasChanged || (this.plans.state() !== 'content' && !this.plans.busy());
  }

  getDueCareplans(): void {
    if (!this.isOffered) return;
    this.loadedAt = this.tasks.changeCount();
    this.loadedFor = this.dashboard.linkedPatients;
    this.plans.refresh();
  }
}

/** Date texts of one form. */
function newestFirst({ start_date_time: a = '' }: CarePlan, { start_date_time: b = '' }: CarePlan): number {
  if (a === b) return 0;
  return a < b ? 1 : -1;
}
