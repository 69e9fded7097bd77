import { getMoment } from '../../core/util/dates';
import { DATE_FORMAT_ISO } from '../../core/constants/codes';

/** "sun" to "sat": the text "true" on the days on which a practitioner works. */
export type Weekdays = Partial<Record<string, string>>;

const MONTH = 'YYYY-MM';
const YEARS_AHEAD = 3;

/** The date of a wall time, unless it has gone by. */
export function dayOrToday(dateTime = '', today: string): string {
  const date = dateTime.slice(0, DATE_FORMAT_ISO.length);
  return date > today ? date : today;
}

/** Months are "YYYY-MM". */
export function monthOf(date: string): string {
  return date.slice(0, MONTH.length);
}

export function stepMonth(month: string, step: number): string {
  return getMoment(month, MONTH).add(step, 'months').format(MONTH);
}

/** The next month's first date. */
export function firstOfNext(month: string): string {
  return `${stepMonth(month, 1)}-01`;
}

/** The last day that the date picker offers. */
export function lastDate(): string {
  return getMoment().add(YEARS_AHEAD, 'years').endOf('year').format(DATE_FORMAT_ISO);
}

/** The month's dates from today on; with `weekdays`, only those on which the practitioner works. */
export function daysInMonth(month: string, today: string, weekdays?: Weekdays): string[] {
  const first = getMoment(month, MONTH);
  return Array.from({ length: first.daysInMonth() }, (_, index) => first.clone().add(index, 'days'))
    .filter((day) => !weekdays || weekdays[day.format('ddd').toLowerCase()] === 'true')
    .map((day) => day.format(DATE_FORMAT_ISO))
    .filter((date) => date >= today);
}
