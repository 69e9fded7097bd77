/*
 * Draws two horizontal lines at the limits of a range just before a dataset is drawn. The limits
 * are read from the options at each draw, so they may arrive after the chart is built.
 */
import type { ChartType, Plugin } from 'chart.js';

export interface MinMaxBorderOptions {
  /** Marks the range with lines. */
  stroke?: boolean;
  minValue?: number;
  maxValue?: number;
}

/**
 * Makes `plugins.minMaxBorder` known to the chart options' type; the key must equal the plugin's
 * `id`.
 */
declare module 'chart.js' {
  // eslint-disable-next-line @typescript-eslint/no-unused-vars
  interface PluginOptionsByType<TType extends ChartType> {
    minMaxBorder?: MinMaxBorderOptions;
  }
}

/** Marks a result's normal range with two lines that lie under the data line. */
export const minMaxBorder: Plugin<'line', MinMaxBorderOptions> = {
  id: 'minMaxBorder',
  beforeDatasetDraw(chart, _dataset, { minValue, maxValue }) {
    const ticks = chart.scales['y']?.ticks.map((tick) => tick.value) ?? [];
    // A chart without a y scale has no ticks and ends here too, which `row` relies on.
    if (minValue === undefined || maxValue === undefined || !ticks.length) return;

    const { left, right, top, bottom } = chart.chartArea;
    const row = (value: number) => chart.scales['y'].getPixelForValue(value);
    // Rows grow downwards.
    if (row(minValue) < top || row(maxValue) > bottom) return;

    // The larger row is the lower one on screen: limit 95 on row 5 and top tick 90 on row 10 give
    // row 10.
    const upper = Math.max(row(maxValue), row(Math.max(...ticks)));
    const lower = Math.min(row(minValue), row(Math.min(...ticks)));
    const { ctx } = chart;
    ctx.save();
    ctx.strokeStyle = 'rgba(221, 229, 236, 0.8)';
    ctx.lineWidth = 1;
    for (const y of [upper, lower]) {
      ctx.beginPath();
      ctx.moveTo(left, y);
      ctx.lineTo(right, y);
      ctx.stroke();
    }
    ctx.restore();
  },
};
