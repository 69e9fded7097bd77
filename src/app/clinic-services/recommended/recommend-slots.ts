import type { TimesByClinic } from '../../visits/appointments/booking.types';
import { endMinutes, minutes, takeUnits, timeUnits } from '../../visits/times/free-ranges';
import type { ServiceTimeUnit } from '../../visits/times/service-time.types';
import type { RecommendedSlot } from '../data/clinic-service.types';

/** The free ranges of one directive. */
export interface DirectiveTimes {
  code: string;
  clinicCode: string;
  actualSlots?: TimesByClinic;
  /** Minutes that its services take. */
  needed: number;
}

interface Days {
  /** "YYYY-MM-DD" */
  dates: string[];
  /** "YYYY-MM-DD HH:mm" on the facility's clock. */
  now: string;
}

/** For each directive the first time that is long enough, at another hour than the times before it. */
export function recommendSlots(directives: DirectiveTimes[], { dates, now }: Days): Record<string, RecommendedSlot> {
  const slots: Record<string, RecommendedSlot> = {};
  for (const { code, clinicCode, actualSlots, needed } of directives) {
    const choices = dates.flatMap((date) => {
      const units = timeUnits(actualSlots?.[date]?.[clinicCode], { date, needed, now });
      return units.flatMap((unit) => slotOf(date, takeUnits(units, unit, needed)) ?? []);
    });
    const earlier = Object.values(slots);
    const free = choices.find(
      ({ start, end }) =>
        !earlier.some((slot) => minutes(start) < endMinutes(slot.end) && endMinutes(end) > minutes(slot.start)),
    );
    if (free) slots[code] = free;
  }
  return slots;
}

/** Nothing when no units are taken. */
export function slotOf(date: string, taken: ServiceTimeUnit[]): RecommendedSlot | undefined {
  const last = taken.at(-1);
  if (!last) return undefined;
  const serviceDuration = taken.reduce((sum, { duration }) => sum + duration, 0);
  return { start: taken[0].start, end: last.end, date, slotCount: taken.length, serviceDuration };
}
