/** Dates ("YYYY-MM-DD") and times ("YYYY-MM-DD HH:mm") as a clock on a clinic's wall shows them. */

import type { Zone } from '../src/app/core/master/master.types.ts';

export const MINUTE = 60_000;
const DAY = 24 * 60 * MINUTE;

const formats = new Map<string, Intl.DateTimeFormat>();

export function wallTime(zone: Zone, instant = Date.now()): string {
  let format = formats.get(zone);
  if (!format) {
    format = new Intl.DateTimeFormat('sv-SE', { timeZone: zone, dateStyle: 'short', timeStyle: 'short' });
    formats.set(zone, format);
  }
  return format.format(instant);
}

/** The instant at which a clock on the wall shows this time, written with its zone. */
export function instantOf(zone: Zone, time: string): string {
  const asUtc = Date.parse(`${time}Z`);
  const minutes = (Date.parse(`${wallTime(zone, asUtc)}Z`) - asUtc) / MINUTE;
  const [hours, rest] = [Math.trunc(Math.abs(minutes) / 60), Math.abs(minutes) % 60];
  const offset = [hours, rest].map((part) => String(part).padStart(2, '0')).join(':');
  return `${time.replace(' ', 'T')}:00${minutes < 0 ? '-' : '+'}${offset}`;
}

/** A time some minutes from now, moved away from now to the next full five minutes. */
export function minutesFromNow(zone: Zone, minutes: number): string {
  const step = 5 * MINUTE;
  const steps = (Date.now() + minutes * MINUTE) / step;
  return wallTime(zone, (minutes < 0 ? Math.floor(steps) : Math.ceil(steps)) * step);
}

export function daysFromNow(zone: Zone, days: number): string {
  return addDays(wallTime(zone).slice(0, 10), days);
}

export function addDays(date: string, days: number): string {
  return new Date(Date.parse(date) + days * DAY).toISOString().slice(0, 10);
}

export function daysBetween(from: string, to: string): number {
  return (Date.parse(to) - Date.parse(from)) / DAY;
}

export const FRIDAY = 5;

/** 0 is Sunday. */
export function weekday(date: string): number {
  return new Date(date).getUTCDay();
}

export function yearsAgo(years: number, monthAndDay: string): string {
  return `${new Date().getUTCFullYear() - years}-${monthAndDay}`;
}
