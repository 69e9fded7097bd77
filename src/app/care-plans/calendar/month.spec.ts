import { dayOf, daysShown, rangeShown, stepMonth } from './month';
import { type CalendarTask, indexFrom, timelineOf } from './timeline';

describe('months', () => {
  it.each([
    ['2026-02-14', '2026-02-01', '2026-03-14'],
    ['2026-12-27', '2026-11-29', '2027-01-09'],
  ])('the weeks around %s run from %s to %s, from midnight to midnight at the clinic', (day, first, last) => {
    const days = daysShown(day);
    expect([days.length, days[0], days.at(-1)]).toEqual([42, first, last]);
    const { from, to } = rangeShown(day, 'Asia/Riyadh');
    expect(new Date(from)).toEqual(new Date(`${first}T00:00+03:00`));
    expect(new Date(to)).toEqual(new Date(`${last}T24:00+03:00`));
  });

  it.each([
    ['2026-01-31', 1, '2026-02-28'],
    ['2026-03-05', -1, '2026-02-05'],
  ])('from %s, %i month on lies %s', (day, step, then) => expect(stepMonth(day, step)).toBe(then));

  it.each([['2026-03-05 08:00'], ['2026-03-05'], [new Date('2026-03-05T08:00').toISOString()]])(
    '%s lies on its day',
    (time) => expect(dayOf(time)).toBe('2026-03-05'),
  );
});

describe('the timeline', () => {
  const task = (day: number, title: string, card: string | number = title): CalendarTask => ({
    day: `2026-03-0${day}`,
    title,
    isDone: false,
    card,
    source: null,
  });
  const days = timelineOf(
    [task(6, 'soon'), task(5, 'twelve', 12), task(1, 'old'), task(5, 'b', 'B'), task(5, 'three', '3'), task(4, 'late')],
    '2026-03-05',
  );

  it('has the past, today and the future; within a day whole numbers come first', () => {
    expect(days.map(({ period, cards }) => [period, ...cards.flat().map(({ title }) => title)])).toEqual([
      ['PAST', 'old'],
      ['PAST', 'late'],
      ['TODAY', 'three', 'twelve', 'b'],
      ['FUTURE', 'soon'],
    ]);
  });

  it.each([
    ['2026-03-05', 2],
    ['2026-03-02', 1],
    ['2026-03-09', 3],
  ])('begins for %s at row %i', (day, index) => expect(indexFrom(days, day)).toBe(index));
});
