import { DestroyRef, inject } from '@angular/core';
import type { Chart } from 'chart.js';

/** The chart on a component's canvas. Make it where `inject` works. */
export class ChartCanvas {
  private chart: Chart | undefined;
  private latest = 0;

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      this.latest = -1;
      this.chart?.destroy();
    });
  }

  /** In place of the last one, once its code is there; of several that wait for theirs only the latest is drawn. */
  async draw<Code>(code: Promise<Code>, make: (code: Code) => Chart): Promise<void> {
    const mine = ++this.latest;
    const fetched = await code;
    if (mine !== this.latest) return;
    this.chart?.destroy();
    this.chart = make(fetched);
  }
}
