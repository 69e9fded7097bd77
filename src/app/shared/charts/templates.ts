/*
 * Holds the periods a chart can be narrowed to and the settings from which line charts are built.
 * One function makes the common look and time axis; the range template adds the border plugin to
 * it. The templates live as long as the module, so whoever fills in labels, values or limits has
 * to do so in a copy.
 */
import type { ChartConfiguration } from 'chart.js';
import { minMaxBorder } from './min-max-border';

/** Points from the start of today minus `duration` units on; "MAX" shows all. The label is shown unchanged. */
export interface ChartPeriod {
  readonly code: string;
  readonly label: string;
  readonly duration: number;
  readonly unit: 'week' | 'month' | 'year' | 'max';
}

export const CHART_PERIODS: readonly ChartPeriod[] = [
  { code: '1W', label: '1 W', duration: 1, unit: 'week' },
  { code: '2W', label: '2 W', duration: 2, unit: 'week' },
  { code: '1M', label: '1 M', duration: 1, unit: 'month' },
  { code: '2M', label: '2 M', duration: 2, unit: 'month' },
];

export const FLOWSHEET_PERIODS: readonly ChartPeriod[] = [
  { code: '1W', label: '1 W', duration: 1, unit: 'week' },
  { code: '1M', label: '1 M', duration: 1, unit: 'month' },
  { code: '1Y', label: '1 Y', duration: 1, unit: 'year' },
  { code: 'MAX', label: 'MAX', duration: 1, unit: 'max' },
];
/**
 * The same array under a second name, so a change to one list changes both.
 */
export const REPORT_CHART_PERIODS = FLOWSHEET_PERIODS;

/**
 * A null value keeps its label but draws no point; `spanGaps` joins the line across it.
 */
export type LineChartConfig = ChartConfiguration<'line', (number | null)[], string>;

const DAY = 'D MMM';
/**
 * Leaves out the month: half past two in the afternoon of 5 March reads "5 02:30 pm".
 */
const HOUR = 'D hh:mm a';

/**
 * Without `borderWidth` the key is left out, and the default width of Chart.js holds.
 */
function lineChart(color: string, borderWidth?: number): LineChartConfig {
  // Built anew for each call, so the two templates share no nested object. The `timeseries` axis
  // sets points at equal distances, however much time lies between them.
  return {
    type: 'line',
    data: {
      labels: [],
      datasets: [
        {
          label: '',
          data: [],
          fill: false,
          borderColor: color,
          backgroundColor: color,
          ...(borderWidth === undefined ? {} : { borderWidth }),
          borderCapStyle: 'butt',
          borderDash: [],
          borderDashOffset: 0,
          borderJoinStyle: 'miter',
          pointBorderColor: '#00A3E0',
          pointBackgroundColor: '#fff',
          pointBorderWidth: 2,
          pointRadius: 3,
          pointHitRadius: 10,
          spanGaps: true,
        },
      ],
    },
    options: {
      responsive: true,
      scales: {
        x: {
          type: 'timeseries',
          grid: { display: false },
          time: {
            minUnit: 'hour',
            round: 'minute',
            displayFormats: { day: DAY, week: DAY, month: DAY, hour: HOUR, minute: HOUR, second: HOUR },
          },
          ticks: { source: 'data', stepSize: 1 },
        },
        y: { grid: { display: false } },
      },
      plugins: { legend: { display: false }, tooltip: { enabled: true } },
    },
  };
}

/** Shared by all charts; each is built from a copy of its own (`copyTemplate`), into which its reader writes. */
export const LINE_CHART_CONFIG: LineChartConfig = lineChart('#00A3E0');

/**
 * Only the range template uses this one, so the shallow spreads below share nested objects with no
 * other template.
 */
const range = lineChart('#424653', 1);
/** Shows a normal range once the copy's `minMaxBorder` options have both `minValue` and `maxValue`. */
export const RANGE_CHART_CONFIG: LineChartConfig = {
  ...range,
  options: { ...range.options, plugins: { ...range.options?.plugins, minMaxBorder: { stroke: true } } },
  plugins: [minMaxBorder],
};

/**
 * `structuredClone` throws on functions, and a plugin holds some, so plugins are kept out of it:
 * the list is new, its entries are shared. The other settings must therefore stay free of
 * functions, such as a tick callback.
 */
export function copyTemplate({ plugins, ...settings }: LineChartConfig): LineChartConfig {
  return { ...structuredClone(settings), ...(plugins && { plugins: [...plugins] }) };
}
