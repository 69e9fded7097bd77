import { type PartsOf, whatIsKnown } from '../../core/requests/joined-reads';
import { groupData, groupNumbersFirst } from '../../core/util/groups';
import { latestFirst } from '../../core/util/latest-first';
import type { Observation } from '../../records/data/records.types';

/** One vital sign: its newest reading, with all of them, newest first. */
export interface VitalParameter extends Observation {
  _data: readonly Observation[];
}

/** The one that was measured last comes first. A reading of 0 is none. See `whatIsKnown`. */
export function vitalParameters({ list, ...rest }: PartsOf<Observation>): PartsOf<VitalParameter>[] {
  const readings = list.filter(({ resultNum }) => resultNum && Number(resultNum) !== 0);
  return whatIsKnown({ ...rest, list: newestOfEach(readings) });
}

/** The newest reading of each event code, with all of them. No line can join what was measured in two units. */
export function newestOfEach<T extends Observation>(readings: readonly T[]): (T & { _data: T[] })[] {
  const sorted = latestFirst(readings, ({ reportDateTime }) => reportDateTime);
  return groupNumbersFirst(sorted, ({ eventCode }) => eventCode)
    .flatMap(byUnit)
    .map((group) => ({ ...group[0], _data: group }));
}

/** Some readings come without their unit. */
function byUnit<T extends Observation>(readings: T[]): T[][] {
  const usual = readings.find(({ uom }) => uom)?.uom;
  return groupData(readings, ({ uom }) => uom || usual);
}
