const MINUTE = 60;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;

/** The longest unit that fits counts. */
const UNITS: [seconds: number, one: string, many: string][] = [
  [365 * DAY, '1 yr', '%d yrs'],
  [30 * DAY, '1 mo', '%d mo'],
  [7 * DAY, '1 w', '%d weeks'],
  [DAY, '1 d', '%d days'],
  [HOUR, '1 h', '%d hours'],
  [MINUTE, '1 min', '%d min'],
  [10, '', '%d s'],
];

/** How long ago that was, in short English. */
export function getTime(date: string, now = Date.now()): string {
  const seconds = Math.trunc((now - Date.parse(date)) / 1000);
  if (Number.isNaN(seconds)) return '';
  const passed = Math.abs(seconds);
  const [size, one, many] = UNITS.find(([size]) => passed >= size) ?? [1, '', 'a few seconds'];
  const count = Math.floor(passed / size);
  const text = count === 1 && one ? one : many.replace('%d', String(count));
  return seconds < 0 ? `in ${text}` : `${text} ago`;
}
