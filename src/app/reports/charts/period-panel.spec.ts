import { Component, computed, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { provideMemoryStore } from '../../../testing/memory-store';
import { getMoment } from '../../core/util/dates';
import { CHART_PERIODS, FLOWSHEET_PERIODS } from '../../shared/charts/templates';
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

beforeEach(() => {
  TestBed.configureTestingModule({ providers: [provideMemoryStore()] });
  TestBed.overrideComponent(PeriodPanelComponent, {
    remove: { imports: [LineChartComponent] },
    add: { imports: [ChartStandIn] },
  });
});

it('each panel has a period and a view of its own, and its table has the points of its chart', () => {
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

it.each<[string, Reading['value'], string | undefined]>([
  ['another unit than the newest', 97, '5.4,5.1'],
  ['a newest without a number', '<0.5', undefined],
])('with %s the table has every reading in its own unit, and the chart what one line can join', (_, value, chart) => {
  const isNewest = typeof value === 'string';
  const other = { at: daysAgo(isNewest ? 1 : 3), value, unit: 'mg/dL' };
  const known = [
    { at: daysAgo(2), value: 5.4, unit: 'mmol/L' },
    { at: daysAgo(4), value: 5.1 },
  ];
  const fixture = TestBed.createComponent(PeriodPanelComponent);
  fixture.componentRef.setInput('name', 'Blood sugar');
  fixture.componentRef.setInput('periods', FLOWSHEET_PERIODS.slice(-1));
  fixture.componentRef.setInput('readings', isNewest ? [other, known[0]] : [known[0], other, known[1]]);
  fixture.detectChanges();
  const host = fixture.nativeElement as HTMLElement;
  const rows = [...host.querySelectorAll('td:last-child')].map(({ textContent }) => textContent.trim());
  expect(rows).toEqual(isNewest ? ['<0.5 mg/dL', '5.4 mmol/L'] : ['5.4 mmol/L', '97 mg/dL', '5.1']);
  expect(host.querySelector('app-line-chart')?.textContent).toBe(chart);
  expect(!!host.querySelector('.v-hidden')).toBe(!!chart);
});
