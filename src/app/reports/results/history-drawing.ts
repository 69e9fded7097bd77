import type { ChartConfiguration } from 'chart.js';

import { Chart } from '../charts/library';
import type { Limits } from '../charts/readings';
import { inStyle } from '../charts/style';
import { axisOf } from './history';
import type { ReportEvent } from './results.types';

export interface HistoryChart {
  name: string;
  unit: string;
  range: Limits;
  event: ReportEvent;
  points: { value: number; colour: string; label: string[]; date: string }[];
}

export function drawHistory(
  canvas: HTMLCanvasElement,
  { name, unit, range, event, points }: HistoryChart,
  valueText: (value: unknown) => string,
): Chart {
  const values = points.map(({ value }) => value);
  const { low, high } = range;
  // An open end reaches to the edge.
  const box = (low ?? high) !== undefined && {
    type: 'box' as const,
    xMin: 0,
    xMax: Math.max(points.length - 1, 1),
    yMin: low,
    yMax: high,
    backgroundColor: 'rgba(99, 255, 132, 0.25)',
    borderWidth: 0,
  };
  const config: ChartConfiguration<'line', number[], string[]> = {
    type: 'line',
    data: {
      labels: points.map(({ label }) => label),
      datasets: [
        {
          label: name,
          data: values,
          borderColor: '#2173B8',
          borderWidth: 1,
          tension: 0,
          fill: false,
          // A point may lie on the axis.
          clip: 5,
          pointStyle: 'circle',
          pointRadius: 3,
          pointHitRadius: 10,
          pointBackgroundColor: 'rgb(255, 255, 255)',
          pointBorderWidth: 2,
          pointBorderColor: points.map(({ colour }) => colour),
        },
      ],
    },
    options: {
      scales: {
        x: { grid: { display: false } },
        y: { ...axisOf(values, range, event), title: { display: !!unit, text: `\u2068${unit}\u2069` } },
      },
      plugins: {
        legend: { display: false },
        annotation: { annotations: box ? { box1: box } : {} },
        tooltip: { callbacks: { title: ([{ dataIndex }]) => points[dataIndex].date } },
      },
    },
  };
  return new Chart(canvas, inStyle(config, canvas, valueText));
}
