import { groupData, groupNumbersFirst } from '../../core/util/groups';

/** A task on one day, as the calendars show it. */
export interface CalendarTask<Source = unknown> {
  /** "YYYY-MM-DD" */
  day: string;
  title: string;
  isDone: boolean;
  /** When its status changed. */
  changedAt?: string;
  /** The tasks of a day that share it stand on one card, under the heading of the first. */
  card: string | number | undefined;
  heading?: string;
  source: Source;
}

export type Period = 'PAST' | 'TODAY' | 'FUTURE';

export interface TimelineDay<Source = unknown> {
  day: string;
  period: Period;
  /** The day is the first of its period. */
  isFirst: boolean;
  cards: CalendarTask<Source>[][];
  size: number;
}

const PERIODS: Period[] = ['PAST', 'TODAY', 'FUTURE'];

/** Past, today, future; in each the days as they first occur. */
export function timelineOf<Source>(tasks: readonly CalendarTask<Source>[], today: string): TimelineDay<Source>[] {
  const days = groupData(tasks, ({ day }) => day).map((ofDay) => {
    const [{ day }] = ofDay;
    const period: Period = day < today ? 'PAST' : day === today ? 'TODAY' : 'FUTURE';
    return { day, period, cards: groupNumbersFirst(ofDay, ({ card }) => card), size: ofDay.length };
  });
  return PERIODS.flatMap((period) =>
    days.filter((one) => one.period === period).map((one, index) => ({ ...one, isFirst: !index })),
  );
}

/** Where the day stands, or the next one with a task, or the last. */
export function indexFrom(days: readonly TimelineDay[], day: string): number {
  const next = days.reduce<string | undefined>(
    (best, one) => (one.day >= day && (!best || one.day < best) ? one.day : best),
    undefined,
  );
  return next ? days.findIndex((one) => one.day === next) : days.length - 1;
}

/** The part of a long timeline that is built: from the first index to before the second. */
export type BuiltDays = readonly [from: number, to: number];

/** About a screen of tasks. */
const PORTION = 10;

/** The last index that is a portion before this one. */
export function portionBefore(days: readonly TimelineDay[], index: number): number {
  let left = PORTION;
  while (index > 0 && left > 0) left -= days[--index].size;
  return index;
}

export function portionAfter(days: readonly TimelineDay[], index: number): number {
  let left = PORTION;
  while (index < days.length && left > 0) left -= days[index++].size;
  return index;
}
