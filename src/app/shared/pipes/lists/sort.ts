import { Pipe, type PipeTransform } from '@angular/core';
import { getMoment, type DateInput } from '../../../core/util/dates';

/** Sorts the list itself, newest first; items without a readable date come last. */
export function sortNewestFirst<T>(list: T[], dateOf: (item: T) => unknown): T[] {
  const times = new Map(list.map((item) => [item, timeOf(dateOf(item))]));
  return list.sort((a, b) => times.get(b)! - times.get(a)!);
}

function timeOf(date: unknown): number {
  return getMoment((date ?? null) as DateInput).valueOf() || Number.MIN_SAFE_INTEGER;
}

/** The list itself, sorted by the date in the attribute, newest first. No page uses it yet. */
@Pipe({ name: 'sortPipe' })
export class SortPipe implements PipeTransform {
  transform<T extends object>(list: T[] | null | undefined, attribute: string): T[] {
    return sortNewestFirst(list ?? [], (item) => (item as Record<string, unknown>)[attribute]);
  }
}
