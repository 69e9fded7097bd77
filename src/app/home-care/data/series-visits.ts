import type { SeriesVisit } from '../../shared/widgets/recurring-visits.component';
import type { RecurringOccurrence } from './home-care.types';

/** The visits of a series as `app-recurring-visits` shows them. */
export function toSeriesVisits(occurrences: readonly RecurringOccurrence[] = []): SeriesVisit[] {
  return occurrences.map(({ planDate, startTime, isNoSlot }) => ({
    date: planDate,
    time: startTime,
    isNoSlot,
  }));
}
