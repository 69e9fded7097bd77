import { Injectable, Injector, inject } from '@angular/core';
import { defer, switchMap, tap } from 'rxjs';
import type { CarePlan } from '../../../care-plans/data/care-plan.types';
import { TaskStatusService } from '../../../care-plans/data/task-status';
import { PermissionService } from '../../../core/permissions/permission.service';
import { LinkedPatients } from '../../../core/session/linked-patients';
import { Load } from '../../../shared/widgets/load-state/load';
import { DashboardState } from '../dashboard.state';

/** Fetches the care plans with something to do, for their card. */
@Injectable()
export class CarePlansLoader {
  private readonly dashboard = inject(DashboardState);
  private readonly permission = inject(PermissionService);
  private readonly tasks = inject(TaskStatusService);
  private readonly family = inject(LinkedPatients);
  private readonly injector = inject(Injector);

  /** The count of changes when the last load began. */
  private loadedAt: number | undefined;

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
    return this.dashboard.isLoggedIn && !!this.permission.canViewOption('ENABLECAREPLAN');
  }

  /** No list has arrived and none is on its way, or since then a task was recorded or the family has changed. */
  get isStale(): boolean {
    return this.loadedAt !== this.changeCount || (this.plans.state() !== 'content' && !this.plans.busy());
  }

  getDueCareplans(): void {
    if (!this.isOffered) return;
    this.loadedAt = this.changeCount;
    this.plans.refresh();
  }

  private get changeCount(): number {
    return this.tasks.changeCount() + this.family.changeCount;
  }
}

/** Date texts of one form. */
function newestFirst({ start_date_time: a = '' }: CarePlan, { start_date_time: b = '' }: CarePlan): number {
  if (a === b) return 0;
  return a < b ? 1 : -1;
}
