const FEW = 10;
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
  [1, '1 s', '%d s'],
];

/** How long ago that was, in short English. */
export function getTime(date: string, now = Date.now()): string {
  const seconds = Math.trunc((now - Date.parse(date)) / 1000);
  if (Number.isNaN(seconds)) return '';
  const text = spanOf(Math.abs(seconds));
  return seconds < 0 ? `in ${text}` : `${text} ago`;
}

function spanOf(seconds: number): string {
  const unit = UNITS.find(([size]) => seconds >= size);
  if (!unit || seconds < FEW) return 'a few seconds';
  const [size, one, many] = unit;
  const count = Math.floor(seconds / size);
  return count === 1 ? one : many.replace('%d', String(count));
}
