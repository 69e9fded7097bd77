import { Chart, LineController, LineElement, LinearScale, PointElement, TimeSeriesScale, Tooltip } from 'chart.js';

import { registerDateAdapter } from '../../shared/charts/date-adapter';
import {
  LINE_CHART_CONFIG,
  type LineChartConfig,
  RANGE_CHART_CONFIG,
  copyTemplate,
} from '../../shared/charts/templates';
import { type ChartTexts, inStyle } from './style';

// Fetched with the first chart.
Chart.register(LineController, LineElement, LinearScale, PointElement, TimeSeriesScale, Tooltip);
registerDateAdapter();

export const lineChart = () => copyTemplate(LINE_CHART_CONFIG);
export const rangeChart = () => copyTemplate(RANGE_CHART_CONFIG);

export function drawChart(canvas: HTMLCanvasElement, config: LineChartConfig, texts: ChartTexts): Chart {
  const { x } = config.options?.scales ?? {};
  Object.assign(x ?? {}, { adapters: { date: { locale: texts.language } } });
  return new Chart(canvas, inStyle(config, canvas, texts));
}
