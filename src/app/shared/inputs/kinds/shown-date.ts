import { getMoment, type Moment } from '../../../core/util/dates';
import { textOf } from '../entries';

const PICKED_DATE = 'DD-MM-YYYY';
const PICKED_TIME = 'HH:mm';
const LOCAL_TIME = 'YYYY-MM-DDTHH:mm:ss';

export interface DateSettings {
  date: string | null | undefined;
  dateMax: string | null | undefined;
  format: string | null | undefined;
  /** An empty value shows no date of today. */
  disableDefaultDate: boolean;
  /** An empty value shows no other date either. */
  noFallback: boolean;
}

/** What a date field shows: its value, else a date that is only shown. */
export function shownDate(value: unknown, settings: DateSettings): Moment | null {
  if (value) return readDate(textOf(value), settings.format);
  return settings.disableDefaultDate ? fallbackDate(settings) : getMoment();
}

/** The day shown where the value names none. */
export function fallbackDate({ date, dateMax, noFallback }: DateSettings): Moment | null {
  if (noFallback) return null;
  return valid(getMoment(date || dateMax || getMoment().format('YYYY-MM-DD')));
}

/** What a time field shows: its value, else the midnight that its picker starts from. */
export function shownTime(value: unknown, settings: DateSettings): Moment | null {
  const time = value ? valid(getMoment(textOf(value), PICKED_TIME, true)) : null;
  return time ?? fallbackDate(settings);
}

/** Where the picker opens, never after its last date. */
export function pickerStart(shown: Moment | null, dateMax: string | null | undefined): string {
  const start = shown ?? getMoment();
  return (dateMax && start.isAfter(getMoment(dateMax), 'day') ? getMoment(dateMax) : start).format(LOCAL_TIME);
}

export function pickedDate(time: string): string {
  return getMoment(time).format(PICKED_DATE);
}
export function pickedTime(time: string): string {
  return getMoment(time).format(PICKED_TIME);
}

/** A page may write back what this input reported, whatever format its own dates have. */
function readDate(text: string, format: string | null | undefined): Moment | null {
  const formats = [format, PICKED_DATE].filter((one): one is string => !!one);
  for (const one of formats) {
    const date = getMoment(text, one, true);
    if (date.isValid()) return date;
  }
  return valid(format ? getMoment(text, format) : getMoment(text));
}

function valid(date: Moment): Moment | null {
  return date.isValid() ? date : null;
}
