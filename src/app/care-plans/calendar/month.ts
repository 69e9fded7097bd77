import { DATE_FORMAT_ISO } from '../../core/constants/codes';
import type { Zone } from '../../core/master/master.types';
import { datesFrom, getMoment, wallTimeIn } from '../../core/util/dates';

/* Days are "YYYY-MM-DD", on the device's clock. */

const DAYS_SHOWN = 42;

/** The day of a date-time text. Cheap enough for a long list: only a text with a zone is converted. */
export function dayOf(time: string): string {
  const hasZone = /(Z|[+-]\d\d:?\d\d)$/.test(time.slice(DATE_FORMAT_ISO.length));
  return hasZone ? getMoment(time).format(DATE_FORMAT_ISO) : time.slice(0, DATE_FORMAT_ISO.length);
}

export function monthOf(day: string): string {
  return day.slice(0, 'YYYY-MM'.length);
}

/** The same day of another month, or its last one. */
export function stepMonth(day: string, step: number): string {
  return getMoment(day).add(step, 'months').format(DATE_FORMAT_ISO);
}

/** Six whole weeks around the day's month, from a Sunday on. */
export function daysShown(day: string): string[] {
  return datesFrom(firstShown(day), DAYS_SHOWN);
}

/** Those weeks as a server takes them: until the midnight after the last day, in the zone in which tasks are due. */
export function rangeShown(day: string, zone: Zone): { from: string; to: string } {
  const first = wallTimeIn(zone, firstShown(day).format(DATE_FORMAT_ISO));
  return { from: first.toISOString(), to: first.clone().add(DAYS_SHOWN, 'days').toISOString() };
}

function firstShown(day: string) {
  const first = getMoment(`${monthOf(day)}-01`);
  return first.subtract(first.day(), 'days');
}
