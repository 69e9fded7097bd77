import { Injectable, inject } from '@angular/core';
import type { ActivatedRouteSnapshot } from '@angular/router';
import type { LinkedPatient } from '../../core/session/session.types';
import { SessionStore } from '../../core/session/session.store';

/** What the task-details page is opened with. */
export interface TaskRouteData {
  task: { task_ascn_no: string | number; task_dtl_ascn_no: string | number; [field: string]: unknown };
  event_info: unknown;
  patient: LinkedPatient | undefined;
  task_group_summary: unknown;
}

/**
 * Care tasks for the routes with a `taskId`, which is the task's `task_ascn_no`, "_" and its `task_dtl_ascn_no`.
 * A page stores the task before it opens the route; after a reload there is none.
 */
@Injectable({ providedIn: 'root' })
export class TaskResolver {
  private readonly tasks = new Map<string, TaskRouteData>();

  constructor() {
    inject(SessionStore).sessionCleared$.subscribe(() => this.tasks.clear());
  }

  resolve(route: ActivatedRouteSnapshot): Partial<TaskRouteData> {
    return this.tasks.get(route.params['taskId'] as string) ?? {};
  }

  setData(record: TaskRouteData, taskId: string): void {
    this.tasks.set(taskId, record);
  }
}
