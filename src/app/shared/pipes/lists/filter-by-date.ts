import { Pipe, type PipeTransform } from '@angular/core';
import { getMoment, type DateInput } from '../../../core/util/dates';
import type { TIME_UNITS, TimeUnit } from '../../../core/constants/codes';

/** The items dated in the same day, month or other unit as the date. No page uses it yet. */
@Pipe({ name: 'filterByDate' })
export class FilterByDatePipe implements PipeTransform {
  transform<T extends object>(
    list: T[] | null | undefined,
    granularity: (typeof TIME_UNITS)[TimeUnit]['of'] | null | undefined,
    attribute: string | null | undefined,
    date: DateInput,
    dateFormat?: string,
  ): T[] {
    if (!list || !granularity || !attribute || !date) return list ?? [];
    const wanted = getMoment(date, dateFormat);
    const dateOf = (item: T) => getMoment(((item as Record<string, unknown>)[attribute] ?? null) as DateInput);
    return list.filter((item) => dateOf(item).isSame(wanted, granularity));
  }
}
