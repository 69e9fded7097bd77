import { Pipe, type PipeTransform } from '@angular/core';

import { isRecorded, viewOf } from '../data/care-plan-rules';
import type { CarePlanTask } from '../data/care-plan.types';

/** What is still to do; "SPL": the tasks that show something instead. */
@Pipe({ name: 'careplanTasksFilter' })
export class CareplanTasksFilterPipe implements PipeTransform {
  transform(tasks: CarePlanTask[], kind?: 'SPL'): CarePlanTask[] {
    return tasks.filter((task) => (kind ? viewOf(task) !== 'TODO' : viewOf(task) === 'TODO' && !isRecorded(task)));
  }
}
