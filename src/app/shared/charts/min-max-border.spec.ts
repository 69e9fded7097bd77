/*
 * Checks the range lines without a canvas: a bare chart object records where each line begins. It
 * also checks that two charts built from one template share neither data nor options.
 */
import type { Chart } from 'chart.js';
import { MinMaxBorderOptions, minMaxBorder } from './min-max-border';
import { RANGE_CHART_CONFIG, copyTemplate } from './templates';

/** Values 0 to 100 on 100 rows, ticks at 10 and 90. */
function linesFor(options: MinMaxBorderOptions): number[] {
  const moveTo = vi.fn();
  const chart = {
    ctx: { save() {}, restore() {}, beginPath() {}, stroke() {}, lineTo() {}, moveTo },
    chartArea: { left: 0, right: 50, top: 0, bottom: 100 },
    scales: { y: { ticks: [{ value: 10 }, { value: 90 }], getPixelForValue: (value: number) => 100 - value } },
  };
  minMaxBorder.beforeDatasetDraw?.(chart as unknown as Chart<'line'>, { index: 0, meta: {} as never }, options);
  // Each line makes one `moveTo`, the upper one first. The limit 60 lies on row 40 and is read
  // back as 100 - 40 = 60.
  return moveTo.mock.calls.map(([, y]: number[]) => 100 - y);
}

describe('minMaxBorder', () => {
  // Limits 0 and 95 are pulled in to the ticks 10 and 90. The limit 120 would lie on row -20,
  // above the chart area.
  it.each<[string, MinMaxBorderOptions, number[]]>([
    ['the limits', { minValue: 20, maxValue: 60 }, [60, 20]],
    ['the outermost ticks for a wider range', { minValue: 0, maxValue: 95 }, [90, 10]],
    ['nothing above the plotted values', { minValue: 120, maxValue: 140 }, []],
    ['nothing without both limits', { minValue: 20 }, []],
  ])('draws %s', (_name, options, lines) => {
    expect(linesFor(options)).toEqual(lines);
  });

  it('keeps one chart out of the next', () => {
    const first = copyTemplate(RANGE_CHART_CONFIG);
    first.data.datasets[0].data.push(5);
    // Writes into nested objects, which a shallow copy would share with the template.
    Object.assign(first.options!.plugins!.minMaxBorder!, { minValue: 0, maxValue: 5 });
    const second = copyTemplate(RANGE_CHART_CONFIG);
    expect(second.data.datasets[0].data).toEqual([]);
    expect(second.options?.plugins?.minMaxBorder).toEqual({ stroke: true });
    expect(second.plugins).toEqual([minMaxBorder]);
  });
});
