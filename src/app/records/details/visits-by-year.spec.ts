import { visitsByYear } from './visits-by-year';

it('lists the years and days backwards, and the visits of one day as they came', () => {
  const dates = ['2024-01-02 09:00', '2023-12-31 10:00', undefined, '2024-03-05 08:00', '2024-03-05 12:00'];
  const visits = dates.map((admnDate, index) => ({ encounterId: String(index), admnDate }));
  const years = visitsByYear(visits).map(({ year, list }) => [year, ...list.map(({ encounterId }) => encounterId)]);
  expect(years).toEqual([
    ['2024', '3', '4', '0'],
    ['2023', '1'],
    ['', '2'],
  ]);
});
