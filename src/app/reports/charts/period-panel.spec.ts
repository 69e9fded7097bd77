import { Component, computed, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { provideMemoryStore } from '../../../testing/memory-store';
import { getMoment } from '../../core/util/dates';
import { CHART_PERIODS } from '../../shared/charts/templates';
import { LineChartComponent } from './line-chart.component';
import { PeriodPanelComponent } from './period-panel.component';
import type { Reading } from './readings';

const daysAgo = (days: number) => getMoment().subtract(days, 'day').format('YYYY-MM-DD HH:mm');

@Component({ selector: 'app-line-chart', template: `{{ texts() }}` })
class ChartStandIn {
  readonly name = input();
  readonly limits = input();
  readonly readings = input.required<Reading[]>();
  protected readonly texts = computed(() =>
    this.readings()
      .map(({ value }) => value)
      .join(),
  );
}

@Component({
  imports: [PeriodPanelComponent],
  template: `
    <app-period-panel name="Pulse" [readings]="pulse" [periods]="periods" />
    <app-period-panel name="Weight" [readings]="weight" [periods]="periods" />
  `,
})
class TwoPanels {
  readonly periods = CHART_PERIODS;
  readonly pulse = [1, 10].map((days) => ({ at: daysAgo(days), value: 70 + days }));
  readonly weight = [2, 12].map((days) => ({ at: daysAgo(days), value: 60 + days }));
}

it('each panel has a period and a view of its own, and its table has the points of its chart', () => {
  TestBed.configureTestingModule({ providers: [provideMemoryStore()] });
  TestBed.overrideComponent(PeriodPanelComponent, {
    remove: { imports: [LineChartComponent] },
    add: { imports: [ChartStandIn] },
  });
  const fixture = TestBed.createComponent(TwoPanels);
  const host = fixture.nativeElement as HTMLElement;
  const shown = () => {
    fixture.detectChanges();
    return [...host.querySelectorAll('app-period-panel')].map((panel) => ({
      chart: panel.querySelector('app-line-chart')?.textContent,
      table: [...panel.querySelectorAll('td bdi')].map(({ textContent }) => textContent).join(),
    }));
  };
  const tap = (text: string) =>
    [...host.querySelectorAll('button')]
      .find((button) => (button.ariaLabel ?? button.textContent).trim() === text)
      ?.click();

  expect(shown()).toEqual([
    { chart: '71', table: '71' },
    { chart: '62', table: '62' },
  ]);
  tap('2 W');
  expect(shown()).toEqual([
    { chart: '71,80', table: '71,80' },
    { chart: '62', table: '62' },
  ]);
  tap('Table');
  expect(shown()).toEqual([
    { chart: undefined, table: '71,80' },
    { chart: '62', table: '62' },
  ]);
});
