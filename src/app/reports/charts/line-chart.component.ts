import { Component, ElementRef, afterRenderEffect, inject, input, viewChild } from '@angular/core';

import { LanguageService } from '../../core/language/language.service';
import { MeasuredPipe } from '../../shared/pipes/measured';
import { ChartCanvas } from './chart-canvas';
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
  private readonly chart = new ChartCanvas();

  constructor() {
    afterRenderEffect(() => this.draw(this.readings(), this.limits()));
  }

  private draw(readings: readonly Reading[], limits: Limits | undefined): void {
    const valueText = (value: unknown) => this.measured.transform(value);
    void this.chart.draw(import('./drawing'), ({ drawChart, lineChart }) => {
      const config = lineChart(readings, limits);
      return drawChart(this.canvas().nativeElement, config, this.language.getCurrentLanguage(), valueText);
    });
  }
}
