import {
  LINE_CHART_CONFIG,
  type LineChartConfig,
  RANGE_CHART_CONFIG,
  copyTemplate,
} from '../../shared/charts/templates';
import { Chart } from './library';
import { inStyle } from './style';

export const lineChart = () => copyTemplate(LINE_CHART_CONFIG);
export const rangeChart = () => copyTemplate(RANGE_CHART_CONFIG);

/** `valueText` writes a value as it is shown; dates follow the language. */
export function drawChart(
  canvas: HTMLCanvasElement,
  config: LineChartConfig,
  language: string,
  valueText: (value: unknown) => string,
): Chart {
  const { x } = config.options?.scales ?? {};
  Object.assign(x ?? {}, { adapters: { date: { locale: language } } });
  return new Chart(canvas, inStyle(config, canvas, valueText));
}
