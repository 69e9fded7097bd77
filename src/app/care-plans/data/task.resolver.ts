import { Injectable, inject } from '@angular/core';
import type { ActivatedRouteSnapshot } from '@angular/router';

import { SessionStore } from '../../core/session/session.store';
import type { TaskRouteData } from './care-plan.types';

/**
 * Care tasks for the routes with a `taskId`, which `taskRouteId` makes. A page stores the task before it opens the
 * route; after a reload there is none.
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
