import { getMoment } from '../../core/util/dates';
import type { ResultHistoryRow } from '../../records/data/records.types';
import { type Limits, isNumeric } from '../charts/readings';
import type { ReportEvent } from './results.types';

export interface HistoryPoint {
  test?: string;
  /** "YYYY-MM-DD HH:mm" */
  'Event Date': string;
  Result_num?: number | string | null;
  'Normalcy Ind'?: string | null;
  Uom?: string | null;
  under?: string;
}

/** All that is stored of one result: the newest, and its points. */
export interface ReportEventHistory extends Omit<ReportEvent, 'Code' | 'Event History'> {
  code?: string;
  /** Of the report from which the history was opened. */
  sourceEvent: ReportEvent;
  'Event History': HistoryPoint[];
}

/** Nothing when nothing is stored. What has no date has no place in a history. */
export function historyOf(sourceEvent: ReportEvent, rows: readonly ResultHistoryRow[]): ReportEventHistory | undefined {
  const points = rows
    .filter(({ reportDateTime }) => reportDateTime)
    .map((row) => ({ row, time: getMoment(row.reportDateTime) }))
    // Of two at the same time, the server names the newer one first.
    .sort((a, b) => b.time.valueOf() - a.time.valueOf())
    .reverse();
  const newest = points.at(-1)?.row;
  return (
    newest && {
      code: newest.eventGroup,
      Test: newest.eventDesc,
      Result_num: newest.resultNum,
      'Normalcy Ind': newest.normalcyInd,
      Range: newest.range,
      Uom: newest.uom,
      sourceEvent,
      'Event History': points.map(({ row, time }) => ({
        test: row.eventDesc,
        'Event Date': time.format('YYYY-MM-DD HH:mm'),
        Result_num: row.resultNum,
        'Normalcy Ind': row.normalcyInd,
        Uom: row.uom,
        under: row.under,
      })),
    }
  );
}

/** The bounds of the chart's value axis: it begins at 0, unless a value lies below, and leaves a tenth free above. */
export function axisOf(values: readonly number[], range: Limits, event: ReportEvent): { min: number; max: number } {
  const { low, high } = range;
  const known = (event.resultNormalCyDtls ?? []).flatMap(({ resultMinValue, resultMaxValue }) => [
    resultMinValue,
    resultMaxValue,
  ]);
  const all = [0, ...values, low ?? 0, high ?? 0, ...known.filter(isNumeric).map(Number)];
  const [min, max] = [Math.min(...all), Math.max(...all)];
  return { min, max: max + (max - min || 10) / 10 };
}

/** Label key for a type of mark, such as "HH"; a normal result has none. */
export function wordOf(type: string): string | undefined {
  return { H: 'CHART#MARK#HIGH', L: 'CHART#MARK#LOW' }[type.charAt(0)];
}
