import { type Moment, getMoment } from '../../core/util/dates';

/** The day on which a dose was given, in either of the forms that records have; nothing when it can't be read. */
export function dayGiven(date: string): Moment | undefined {
  const spelt = getMoment(date, 'DD-MMM-YYYY', true);
  const day = spelt.isValid() ? spelt : getMoment(date);
  return day.isValid() ? day : undefined;
}
