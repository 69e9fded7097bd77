import type { Moment } from '../../core/util/dates';

/** From "sun" to "sat". */
export type WeekdayFlags = Record<string, unknown>;

/** The values that mean "open", however the server writes them. */
const SET: unknown[] = ['true', true, 1, '1'];

/** Whether a service is offered on this day of the week. */
export function isOpenOn(day: Moment, flags: WeekdayFlags = {}): boolean {
  return SET.includes(flags[day.format('ddd').toLowerCase()]);
}
