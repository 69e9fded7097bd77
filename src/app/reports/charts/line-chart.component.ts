import { Component, DestroyRef, ElementRef, afterRenderEffect, inject, input, viewChild } from '@angular/core';
import type { Chart } from 'chart.js';

import { LanguageService } from '../../core/language/language.service';
import { MeasuredPipe } from '../../shared/pipes/measured';
import type { Limits, Reading } from './readings';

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
    const { drawChart, lineChart } = await import('./drawing');
    if (mine !== this.latest) return;
    this.chart?.destroy();
    const valueText = (value: unknown) => this.measured.transform(value);
    const config = lineChart(readings, limits);
    this.chart = drawChart(this.canvas().nativeElement, config, this.language.getCurrentLanguage(), valueText);
  }
}
