import { getMoment } from '../../core/util/dates';
import { lineChart } from './drawing';

describe('a chart', () => {
  const readings = [
    { at: '2026-03-05 20:10', value: 37.9 },
    { at: '2026-03-04 20:10', value: 'high' },
    { at: '2026-03-01 20:10', value: '36.8' },
  ];

  it('runs from the oldest reading to the newest, without what is no number', () => {
    const { labels, datasets } = lineChart(readings).data;
    expect([labels, datasets[0].data]).toEqual([
      ['2026-03-01 20:10', '2026-03-05 20:10'],
      [36.8, 37.9],
    ]);
  });

  it('takes nothing over from the one before it', () => {
    const range = (limits: object) => lineChart(readings, limits).options?.plugins?.minMaxBorder;
    const colours = (limits: object) => lineChart(readings, limits).data.datasets[0].pointBorderColor;
    expect(range({ low: 0, high: 37.5 })).toEqual({ stroke: true, minValue: 0, maxValue: 37.5 });
    expect(colours({ high: 37.5 })).toEqual(['#00A3E0', '#EF5B5B']);
    expect(range({ high: 37.5 })).toEqual({ stroke: true });
    expect(colours({})).toEqual(['#00A3E0', '#00A3E0']);
  });

  it.each([
    [1, 'D MMM'],
    [13, 'D MMM YYYY'],
  ])('whose oldest reading is %i months old has days as %s', (months, format) => {
    const at = getMoment().subtract(months, 'months').format('YYYY-MM-DD HH:mm');
    const axis = lineChart([{ at, value: 36 }]).options?.scales?.['x'];
    expect(axis).toMatchObject({ time: { displayFormats: { day: format } } });
  });

  it('with many readings it has only the dots that are out of range', () => {
    const many = Array.from({ length: 100 }, (_, value) => ({ at: '2026-03-05 10:00', value }));
    expect(lineChart(many, { high: 98 }).data.datasets[0].pointRadius).toEqual([...many.slice(1).map(() => 0), 3]);
  });
});
