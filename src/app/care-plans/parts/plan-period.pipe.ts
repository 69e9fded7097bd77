import { Pipe, type PipeTransform, inject } from '@angular/core';

import { ShownPipe } from '../../shared/pipes/moment';
import type { CarePlan } from '../data/care-plan.types';

/** From when to when a care plan runs; without an end only the beginning. */
@Pipe({ name: 'planPeriod' })
export class PlanPeriodPipe implements PipeTransform {
  private readonly shown = inject(ShownPipe);

  transform({ start_date_time, end_date_time }: CarePlan): string {
    return [start_date_time, end_date_time]
      .filter(Boolean)
      .map((day) => this.shown.transform(day, 'DAY'))
      .join(' - ');
  }
}
