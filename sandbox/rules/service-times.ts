import type { SandboxState } from '../state.ts';
import { isTaken, type Slot } from './schedule.ts';

type Calendar = Omit<Slot, 'dateTime'>;

/** Minutes. */
const UNIT = 15;
/** Hours of every day; between them nobody serves. */
const SHIFTS = [
  [8, 12],
  [13, 20],
] as const;

/** The free quarters of an hour of a day, those that have begun included: "08:00-08:15". */
export function freeRanges(state: SandboxState, calendar: Calendar, date: string): string[] {
  return SHIFTS.flatMap(([from, to]) =>
    Array.from({ length: (to - from) * (60 / UNIT) }, (_, index) => {
      const startTime = clock(from * 60 + index * UNIT);
      return { startTime, endTime: afterUnits(startTime, 1) };
    }),
  )
    .filter(({ startTime, endTime }) => !isTaken(state, { ...calendar, dateTime: `${date} ${startTime}`, endTime }))
    .map(({ startTime, endTime }) => `${startTime}-${endTime}`);
}

/** As the app asks for a calendar: its starts, and the stretches of time behind them. */
export function serviceTimes(state: SandboxState, calendars: Calendar[], dates: string[]) {
  const byDate = (write: (range: string) => string) =>
    Object.fromEntries(
      dates.map((date) => [
        date,
        Object.fromEntries(
          calendars.map((calendar) => [calendar.clinicCode, freeRanges(state, calendar, date).map(write).join(',')]),
        ),
      ]),
    );
  return { slots: byDate((range) => range.slice(0, 5)), forceBookingSlots: {}, actualSlots: byDate((range) => range) };
}

/** When that many ranges end. */
export function afterUnits(startTime: string, count: number): string {
  const [hours, minutes] = startTime.split(':').map(Number);
  return clock((hours ?? 0) * 60 + (minutes ?? 0) + count * UNIT);
}

function clock(minutes: number): string {
  return [Math.floor(minutes / 60), minutes % 60].map((part) => String(part).padStart(2, '0')).join(':');
}
