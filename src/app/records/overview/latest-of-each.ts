import { groupNumbersFirst } from '../../core/util/groups';
import type { Observation } from '../data/records.types';

/** The latest reading of each kind. One of 0 counts as none. */
export function latestOfEach(readings: Observation[]): Observation[] {
  const latestFirst = readings
    .filter(({ resultNum }) => Number(resultNum ?? 0) !== 0)
    .sort(({ reportDateTime: a = '' }, { reportDateTime: b = '' }) => (a === b ? 0 : a < b ? 1 : -1));
  return groupNumbersFirst(latestFirst, ({ eventCode }) => eventCode).map(([latest]) => latest);
}
