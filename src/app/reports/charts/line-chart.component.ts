import { Component, DestroyRef, ElementRef, afterRenderEffect, inject, input, viewChild } from '@angular/core';
import type { Chart } from 'chart.js';

import { LanguageService } from '../../core/language/language.service';
import { getMoment } from '../../core/util/dates';
import type { LineChartConfig } from '../../shared/charts/templates';
import { MeasuredPipe } from '../../shared/pipes/measured';
import { type Limits, type Reading, isNumeric, markOf } from './readings';

const [WITHIN, OUTSIDE] = ['#00A3E0', '#EF5B5B'];

/** Readings as a line over time. Its table, for those who can't see it, is the caller's. */
@Component({
  selector: 'app-line-chart',
  template: `<canvas #canvas role="img" [attr.aria-label]="name()"></canvas>`,
  styleUrl: './chart.css',
})
export class LineChartComponent {
  /** As it is read aloud. */
  readonly name = input.required<string>();
  readonly readings = input.required<readonly Reading[]>();
  /** With both limits the normal range is drawn, and points outside of one are red. */
  readonly limits = input<Limits>();

  private readonly language = inject(LanguageService);
  private readonly measured = inject(MeasuredPipe);
  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');
  private chart: Chart | undefined;
  private latest = 0;

  constructor() {
    afterRenderEffect(() => void this.draw(this.readings(), this.limits()));
    inject(DestroyRef).onDestroy(() => {
      this.latest = -1;
      this.chart?.destroy();
    });
  }

  private async draw(readings: readonly Reading[], limits: Limits | undefined): Promise<void> {
    const mine = ++this.latest;
    const { drawChart, rangeChart, lineChart } = await import('./drawing');
    if (mine !== this.latest) return;
    const config = fill(limits ? rangeChart() : lineChart(), readings, limits ?? {});
    this.chart?.destroy();
    const valueText = (value: unknown) => this.measured.transform(value);
    this.chart = drawChart(this.canvas().nativeElement, config, this.language.getCurrentLanguage(), valueText);
  }
}

function fill(config: LineChartConfig, readings: readonly Reading[], limits: Limits): LineChartConfig {
  const points = readings.filter(({ value }) => isNumeric(value)).sort((a, b) => a.at.localeCompare(b.at));
  const [line] = config.data.datasets;
  config.data.labels = points.map(({ at }) => at);
  line.data = points.map(({ value }) => Number(value));
  line.pointBorderColor = points.map(({ value }) => (markOf(value, limits) ? OUTSIDE : WITHIN));
  const days = getMoment(points.at(-1)?.at).diff(getMoment(points.at(0)?.at), 'days');
  // Else narrow labels would get their hours too.
  if (days > 1) Object.assign((config.options?.scales?.['x'] as { time: object }).time, { unit: 'day' });
  const { low, high } = limits;
  if (low !== undefined && high !== undefined) {
    const plugins = config.options?.plugins as { minMaxBorder?: object };
    plugins.minMaxBorder = { ...plugins.minMaxBorder, minValue: low, maxValue: high };
  }
  return config;
}
