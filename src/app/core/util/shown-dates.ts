/** How dates and times are told wherever a place has no form of its own. */
export const SHOWN_DAY = 'D MMM YYYY';
export const SHOWN_DAY_AND_TIME = 'D MMM YYYY, hh:mm a';

/** The form with which no line ends between a time and its half of the day. */
export function unbroken(format: string): string {
  return format.replace(/ (?=a$)/i, '\u00a0');
}
