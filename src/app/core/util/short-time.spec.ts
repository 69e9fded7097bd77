import { getTime } from './short-time';

const NOW = Date.parse('2026-03-05T12:00:00Z');
const MINUTE = 60;
const DAY = 24 * 60 * MINUTE;

it.each([
  [0, 'a few seconds ago'],
  [30, '30 s ago'],
  [MINUTE, '1 min ago'],
  [59 * MINUTE, '59 min ago'],
  [60 * MINUTE, '1 h ago'],
  [DAY - 1, '23 hours ago'],
  [DAY, '1 d ago'],
  [6 * DAY, '6 days ago'],
  [7 * DAY, '1 w ago'],
  [29 * DAY, '4 weeks ago'],
  [31 * DAY, '1 mo ago'],
  [800 * DAY, '2 yrs ago'],
  [-2 * 60 * MINUTE, 'in 2 hours'],
  [Number.NaN, ''],
])('%d seconds ago reads "%s"', (seconds, text) => {
  const date = Number.isNaN(seconds) ? 'long ago' : new Date(NOW - seconds * 1000).toISOString();
  expect(getTime(date, NOW)).toBe(text);
});
