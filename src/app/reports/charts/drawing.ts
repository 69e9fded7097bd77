import { getMoment } from '../../core/util/dates';
import { earliestFirst } from '../../core/util/latest-first';
import {
  LINE_CHART_CONFIG,
  type LineChartConfig,
  RANGE_CHART_CONFIG,
  copyTemplate,
} from '../../shared/charts/templates';
import { Chart } from './library';
import { type Limits, type Reading, isNumeric, markOf } from './readings';
import { inStyle } from './style';

const [WITHIN, OUTSIDE] = ['#00A3E0', '#EF5B5B'];
/** More would hide the line. */
const MOST_DOTS = 60;

/** `valueText` writes a value as it is shown; dates follow the language. */
export function drawChart(
  canvas: HTMLCanvasElement,
  config: LineChartConfig,
  language: string,
  valueText: (value: unknown) => string,
): Chart {
  const x = config.options?.scales?.['x'] as { adapters?: object };
  x.adapters = { date: { locale: language } };
  return new Chart(canvas, inStyle(config, canvas, valueText));
}

/** With `limits` it is a chart of results: points outside are red, and two limits show as lines. */
export function lineChart(readings: readonly Reading[], limits?: Limits): LineChartConfig {
  const numbers = readings.filter(({ value }) => isNumeric(value));
  const points = earliestFirst(numbers, ({ at }) => at);
  const config = copyTemplate(limits ? RANGE_CHART_CONFIG : LINE_CHART_CONFIG);
  const { scales, plugins } = config.options ?? {};
  const [line] = config.data.datasets;
  config.data.labels = points.map(({ at }) => at);
  line.data = points.map(({ value }) => Number(value));
  const isOutside = points.map(({ value }) => !!markOf(value, limits ?? {}));
  line.pointBorderColor = isOutside.map((isOut) => (isOut ? OUTSIDE : WITHIN));
  if (points.length > MOST_DOTS) {
    line.pointRadius = isOutside.map((isOut) => (isOut ? 3 : 0));
    Object.assign(config.options ?? {}, { animation: false });
  }

  const oldest = getMoment(points.at(0)?.at);
  const { time } = scales?.['x'] as { time: { unit?: string; displayFormats: Record<string, string> } };
  // Else labels that are narrow enough would tell the hour too.
  if (getMoment(points.at(-1)?.at).diff(oldest, 'days') > 1) time.unit = 'day';
  // A day without its year is taken for the latest one.
  if (getMoment().diff(oldest, 'years')) time.displayFormats['day'] = 'D MMM YYYY';
  if (limits?.low !== undefined && limits.high !== undefined) {
    Object.assign(plugins?.minMaxBorder ?? {}, { minValue: limits.low, maxValue: limits.high });
  }
  return config;
}
