/** What the start needs to know of times; the date library comes with the first page that shows one. */

import type { Zone } from '../master/master.types';

export function deviceZone(): Zone {
  return Intl.DateTimeFormat().resolvedOptions().timeZone as Zone;
}

/**
 * The instant of a date as servers write it, by the device's clock unless it names a zone. Not a number when there is
 * none or it can't be read, so that it is neither before nor after any other.
 */
export function timeOf(text: string | null | undefined): number {
  // Browsers take a date alone for one of Greenwich.
  const [, date, time] = /^(\d{4}-\d\d-\d\d)(?: (.+))?$/.exec(text ?? '') ?? [];
  return new Date(date ? `${date}T${time ?? '00:00'}` : (text ?? '')).getTime();
}
