import { Pipe, type PipeTransform } from '@angular/core';

import { isActive } from '../data/care-plan-rules';
import type { CarePlan } from '../data/care-plan.types';

/** The care plans that are pending or in progress, or with "PAST" the others. */
@Pipe({ name: 'careplansActiveFilter' })
export class CareplansActiveFilterPipe implements PipeTransform {
  transform(plans: CarePlan[] | undefined, tab: string): CarePlan[] {
    return (plans ?? []).filter((plan) => isActive(plan) === (tab !== 'PAST'));
  }
}
