import { takeUnits, timeUnits } from './free-ranges';

const HALF_HOURS = '09:00-09:30,09:30-10:00,10:00-10:30,11:00-11:30';
const DAY = { date: '2026-04-20', needed: 60, now: '2026-04-19 23:00' };

const offered = (ranges: string, day = {}) =>
  timeUnits(ranges, { ...DAY, ...day })
    .filter(({ selectable }) => selectable)
    .map(({ start }) => start);

describe('Free ranges', () => {
  it.each([
    ['an hour', HALF_HOURS, 60, ['09:00', '09:30']],
    ['half an hour', HALF_HOURS, 30, ['09:00', '09:30', '10:00', '11:00']],
    ['more than any block', HALF_HOURS, 120, []],
    ['no known time', HALF_HOURS, 0, ['09:00', '09:30', '10:00', '11:00']],
    ['times that are written apart', '09:00-09:30,9:30-10:00', 60, []],
    ['a range across midnight', '23:30-00:30,08:00-09:00', 30, ['08:00']],
    ['a day that ends at midnight', '23:00-23:30,23:30-00:00', 60, ['23:00']],
    ['nothing', '', 30, []],
  ])('for %s', (_, ranges, needed, starts) => {
    expect(offered(ranges, { needed })).toEqual(starts);
  });

  it('leaves out what has begun', () => {
    const starts = (now: string) => timeUnits(HALF_HOURS, { ...DAY, now }).map(({ start }) => start);
    expect(starts('2026-04-20 09:30')).toEqual(['09:30', '10:00', '11:00']);
    expect(starts('2026-04-21 00:00')).toEqual([]);
  });

  it.each([
    ['09:30', 60, ['09:30', '10:00']],
    ['09:00', 45, ['09:00', '09:30']],
    ['09:00', 0, ['09:00']],
    ['10:00', 60, []],
  ])('a visit at %s of %i minutes takes %o', (start, needed, taken) => {
    const units = timeUnits(HALF_HOURS, { ...DAY, needed });
    const first = units.find((unit) => unit.start === start)!;
    expect(takeUnits(units, first, needed).map((unit) => unit.start)).toEqual(taken);
  });
});
