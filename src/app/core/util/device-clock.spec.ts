import { timeOf } from './device-clock';

it.each([
  ['a date and a time', '2026-01-05 18:30:00', new Date(2026, 0, 5, 18, 30)],
  ['a date alone', '2026-01-05', new Date(2026, 0, 5)],
  ['a time with its zone', '2026-01-05T18:30:00+03:00', new Date(Date.UTC(2026, 0, 5, 15, 30))],
])('timeOf reads %s', (_case, text, date) => {
  expect(timeOf(text)).toBe(date.getTime());
});

it.each([undefined, null, '', 'soon'])('timeOf finds no time in %s', (text) => {
  expect(timeOf(text)).toBeNaN();
});
