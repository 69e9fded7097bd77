import { Chart, LineController, LineElement, LinearScale, PointElement, TimeSeriesScale, Tooltip } from 'chart.js';

import { registerDateAdapter } from '../../shared/charts/date-adapter';
import {
  LINE_CHART_CONFIG,
  type LineChartConfig,
  RANGE_CHART_CONFIG,
  copyTemplate,
} from '../../shared/charts/templates';

// Fetched with the first chart.
Chart.register(LineController, LineElement, LinearScale, PointElement, TimeSeriesScale, Tooltip);
registerDateAdapter();

export const lineChart = () => copyTemplate(LINE_CHART_CONFIG);
export const rangeChart = () => copyTemplate(RANGE_CHART_CONFIG);

export function drawChart(canvas: HTMLCanvasElement, config: LineChartConfig, locale: string): Chart {
  const isStill = matchMedia('(prefers-reduced-motion: reduce)').matches;
  const { font, color } = getComputedStyle(canvas);
  const options = {
    ...config.options,
    maintainAspectRatio: false,
    ...(isStill && { animation: false as const }),
    font: { family: font.replace(/^.*?\d(px|rem)(\/\S+)? /, '') },
    color,
  };
  const x = options.scales?.['x'] as { adapters?: object };
  x.adapters = { date: { locale } };
  return new Chart(canvas, { ...config, options });
}
