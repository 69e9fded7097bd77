import { Pipe, type PipeTransform } from '@angular/core';

interface Task {
  dataview?: string | null;
  flowsheet?: object | null;
  /** Statuses joined by "#". */
  task_status_on_completion?: string | null;
  current_status_code?: string | null;
}

/** "SPL": the tasks shown as readings or prescriptions; else the other tasks that are still open. */
@Pipe({ name: 'careplanTasksFilter' })
export class CareplanTasksFilterPipe implements PipeTransform {
  transform<T extends Task>(tasks: T[], kind?: string): T[];
  transform<T extends Task>(tasks: T[] | null | undefined, kind?: string): T[] | null | undefined;
  transform<T extends Task>(tasks: T[] | null | undefined, kind?: string): T[] | null | undefined {
    if (!Array.isArray(tasks)) return tasks;
    return tasks.filter((task) => (kind === 'SPL' ? isSpecial(task) : !isSpecial(task) && !isComplete(task)));
  }
}

function isSpecial({ dataview, flowsheet }: Task): boolean {
  return dataview === 'RF' || (dataview === 'FS' && Object.keys(flowsheet ?? {}).length > 0);
}

function isComplete({ task_status_on_completion: statuses, current_status_code: status }: Task): boolean {
  return !!status && !!statuses?.split('#').includes(status);
}
