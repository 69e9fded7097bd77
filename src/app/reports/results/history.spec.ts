import { axisOf, historyOf } from './history';

it('a history runs to the newest result, which names it', () => {
  const row = (reportDateTime: string | null, resultNum: number) => ({
    reportDateTime,
    resultNum,
    range: `0-${resultNum}`,
  });
  const event = { Code: 'HB' };
  const history = historyOf(event, [
    row('2026-03-05T13:30:00', 3),
    row(null, 9),
    row('2025-01-02T08:00:00', 1),
    row('2026-03-05T09:00:00', 2),
  ]);
  expect(history).toMatchObject({ Result_num: 3, Range: '0-3', sourceEvent: event });
  expect(history?.['Event History'].map((point) => [point['Event Date'], point.Result_num])).toEqual([
    ['2025-01-02 08:00', 1],
    ['2026-03-05 09:00', 2],
    ['2026-03-05 13:30', 3],
  ]);
  const together = [row('2026-03-05T13:30:00', 2), row('2026-03-05T13:30:00', 1)];
  expect(historyOf(event, together)?.['Event History'].map((point) => point.Result_num)).toEqual([1, 2]);
  expect(historyOf(event, [])).toBeUndefined();
});

it.each([
  [[4.2, 5.8], { low: 3.5, high: 6.1 }, [], 0, 6.71],
  [[0.004], {}, [], 0, 0.0044],
  [[250000], { high: 400000 }, [], 0, 440000],
  [[-3], { low: -2, high: 2 }, [], -3, 2.5],
  [[1], {}, [{ resultMinValue: '-5', resultMaxValue: null }], -5, 1.6],
  [[0, 0], {}, [], 0, 1],
])('the axis for %j within %j leaves room in proportion', (values, range, resultNormalCyDtls, min, max) => {
  const axis = axisOf(values, range, { Code: 'X', resultNormalCyDtls });
  expect(axis).toEqual({ min, max: expect.closeTo(max, 9) as number });
});
