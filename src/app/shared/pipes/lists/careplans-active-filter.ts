import { Pipe, type PipeTransform } from '@angular/core';

const ACTIVE = ['PEND', 'INPG'];

/** The care plans that are pending or in progress, or with "PAST" the others. */
@Pipe({ name: 'careplansActiveFilter' })
export class CareplansActiveFilterPipe implements PipeTransform {
  transform<T extends { evnt_status?: string | null }>(plans: T[] | null | undefined, tab = 'ACTIVE'): T[] {
    return (plans ?? []).filter((plan) => ACTIVE.includes(plan.evnt_status ?? '') === (tab !== 'PAST'));
  }
}
