import type { TimesByClinic } from '../../booking/data/booking.types';
import { minutes, takeUnits, timeUnits } from '../../booking/slots/free-ranges';
import type { RecommendedSlot, ServiceTimeRange } from '../data/clinic-service.types';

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
export function recommendSlots(directives: DirectiveTimes[], { dates, now }: Days) {
  const recommendedSlots: Record<string, RecommendedSlot> = {};
  const allDirectiveSlots: Record<string, ServiceTimeRange[]> = {};
  for (const { code, clinicCode, actualSlots, needed } of directives) {
    const days = dates.map((date) => ({
      date,
      units: timeUnits(actualSlots?.[date]?.[clinicCode], { date, needed, now }),
    }));
    allDirectiveSlots[code] = days.flatMap(({ date, units }) =>
      units.map(({ start, end }) => ({ start, end, availableDate: date })),
    );
    const starts = days.flatMap(({ date, units }) =>
      units.filter(({ selectable }) => selectable).map((unit) => ({ date, taken: takeUnits(units, unit, needed) })),
    );
    const free = starts.find(
      ({ taken }) =>
        taken.length &&
        !Object.values(recommendedSlots).some(
          (slot) => minutes(taken[0].start) < minutes(slot.end) && minutes(taken.at(-1)!.end) > minutes(slot.start),
        ),
    );
    if (!free) continue;
    recommendedSlots[code] = {
      start: free.taken[0].start,
      end: free.taken.at(-1)!.end,
      date: free.date,
      slotCount: free.taken.length,
      serviceDuration: free.taken.reduce((sum, { duration }) => sum + duration, 0),
    };
  }
  return { recommendedSlots, allDirectiveSlots };
}
