/*
 * Supplies the date functions that Chart.js needs for its time axes, built on `getMoment`. Times
 * pass in and out as epoch milliseconds; the date objects live only within one call. The override
 * changes the adapter that all charts share, so it has to run before the first time axis is built.
 */
import { _adapters } from 'chart.js';
import { getMoment, inLanguage } from '../../core/util/dates';

type Unit = 'millisecond' | 'second' | 'minute' | 'hour' | 'day' | 'week' | 'month' | 'quarter' | 'year';

const FORMATS: Readonly<Record<Unit | 'datetime', string>> = {
  datetime: 'D MMM YYYY, hh:mm a',
  millisecond: 'hh:mm:ss.SSS a',
  second: 'hh:mm:ss a',
  minute: 'hh:mm a',
  hour: 'hh a',
  day: 'D MMM',
  week: 'D MMM',
  month: 'MMM YYYY',
  quarter: '[Q]Q YYYY',
  year: 'YYYY',
};

/** Lets time axes read and write dates as the rest of the app does. An axis may name a `locale` in its `adapters.date`. */
export function registerDateAdapter(): void {
  _adapters._date.override({
    formats: () => FORMATS,
    parse(value: unknown, format?: string): number | null {
      // Null means "no date" to the axis. An unreadable date ends the same way below, so that no
      // NaN gets into the scale.
      if (value === null || value === undefined) return null;
      // A format describes text only; a number is already a point in time.
      const date = getMoment(value as string | number, typeof value === 'string' ? format : undefined);
      return date.isValid() ? date.valueOf() : null;
    },
    format(time: number, format: string): string {
      const { locale } = this.options as { locale?: string };
      return inLanguage(getMoment(time), locale ?? 'en').format(format);
    },
    add: (time: number, amount: number, unit: Unit) => getMoment(time).add(amount, unit).valueOf(),
    diff: (later: number, earlier: number, unit: Unit) => getMoment(later).diff(getMoment(earlier), unit),
    startOf: (time: number, unit: Unit | 'isoWeek') => getMoment(time).startOf(unit).valueOf(),
    endOf: (time: number, unit: Unit | 'isoWeek') => getMoment(time).endOf(unit).valueOf(),
  });
}
