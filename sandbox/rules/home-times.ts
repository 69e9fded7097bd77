import { FRIDAY, wallTime, weekday } from '../clock.ts';
import { zoneOf } from '../data/facilities.ts';
import { HOME_CARE_FACILITY, teamOf } from '../data/home-care/groups.ts';
import { HOME_PACKAGES } from '../data/packages.ts';
import type { SandboxState } from '../state.ts';
import { clockTime, slotBlocked } from './schedule.ts';

/** A stretch of a team's day, "HH:mm". */
export interface Stretch {
  startTime: string;
  endTime: string;
}

export interface HomeVisitTime extends Stretch {
  clinicCode: string;
  /** "YYYY-MM-DD" */
  date: string;
}

/** Minutes. For the samples of a package a nurse needs less than half an hour. */
const unitOf = (clinicCode: string) => (clinicCode === teamOf(HOME_PACKAGES).clinicCode ? 10 : 30);
/** Hours of the day; between them the teams rest. */
const SHIFTS = [
  [8, 12],
  [13, 16.5],
  [17, 21],
] as const;

/** The team's free units of a day, those that have begun included; none on Fridays. */
export function freeUnits(state: SandboxState, clinicCode: string, date: string): Stretch[] {
  if (weekday(date) === FRIDAY) return [];
  const hours = unitOf(clinicCode) / 60;
  return SHIFTS.flatMap(([from, to]) =>
    Array.from({ length: Math.round((to - from) / hours) }, (_, index) => ({
      startTime: clockTime(from + index * hours),
      endTime: clockTime(from + (index + 1) * hours),
    })),
  ).filter((unit) => !isTaken(state, { clinicCode, date, ...unit }));
}

/** Refuses a visit at a time that another has taken meanwhile; `except` is the visit that is being moved. */
export function requireFreeTime(state: SandboxState, visit: HomeVisitTime, except?: string): void {
  if (isTaken(state, visit, except)) throw slotBlocked();
}

/** The first free stretch of that length in a window of the day. */
export function firstFree(
  state: SandboxState,
  { clinicCode, date, startTime, endTime }: HomeVisitTime,
  minutes: number,
): (Stretch & { noOfSlots: number }) | undefined {
  const now = wallTime(zoneOf(HOME_CARE_FACILITY));
  const free = freeUnits(state, clinicCode, date).filter(
    (unit) => unit.startTime >= startTime && unit.endTime <= endTime && `${date} ${unit.startTime}` >= now,
  );
  const noOfSlots = Math.max(1, Math.ceil(minutes / unitOf(clinicCode)));
  const runs = free.map((_, index) => free.slice(index, index + noOfSlots));
  const run = runs.find(
    (units) =>
      units.length === noOfSlots &&
      units.every(({ endTime: end }, index) => index === noOfSlots - 1 || units[index + 1]?.startTime === end),
  );
  const [first, last] = [run?.at(0), run?.at(-1)];
  return first && last && { startTime: first.startTime, endTime: last.endTime, noOfSlots };
}

function isTaken(state: SandboxState, time: HomeVisitTime, except?: string): boolean {
  return state.appointments.some(
    ({ appointmentId, status, clinicCode, appointmentDateTime, endTime }) =>
      status === 'BOOKED' &&
      appointmentId !== except &&
      clinicCode === time.clinicCode &&
      appointmentDateTime.startsWith(time.date) &&
      endTime !== undefined &&
      appointmentDateTime.slice(11) < time.endTime &&
      time.startTime < endTime,
  );
}
