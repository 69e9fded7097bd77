import { earliestFirst, latestFirst } from './latest-first';

it.each([
  [
    'texts that sort by themselves',
    ['2026-03-05', '', '2026-03-05T11:00', '2026-03-05 12:00', '2025-12-31 10:00'],
    '32041',
  ],
  ['dates of any form', ['5 Feb 2026', '31 Dec 2025', 'soon', '2026-01-05T10:00:00Z', '10 Feb 2026'], '40312'],
  ['one date', ['2026-03-05', '2026-03-05', '2026-03-05'], '012'],
])('%s: the latest first, the undated last', (_, dates, order) => {
  const rows = dates.map((date, index) => ({ date, index }));
  expect(latestFirst(rows, ({ date }) => date).map(({ index }) => index)).toEqual([...order].map(Number));
});

it('the earliest first, those of one date as they came', () => {
  const rows = ['2026-03-05', '2026-03-04', '2026-03-05'].map((date, index) => ({ date, index }));
  expect(earliestFirst(rows, ({ date }) => date).map(({ index }) => index)).toEqual([1, 0, 2]);
});
