import { getMoment } from '../../../core/util/dates';
import type { FormSection } from '../../model/form.types';
import { settingsOf } from '../../model/values';

/** Beyond it nobody was born who fills in a form. */
const MAX_AGE = 120;

export interface DateLimits {
  earliest: string;
  latest: string;
}

/** Past dates are refused. */
export function restrictOldDates(section: FormSection): boolean {
  const settings = section.type === 'date' && !section.domainControls ? section : settingsOf(section);
  return settings.restrictPastDateEntry === 'Y';
}

/** From when to when a date may be picked, as the clock says now. */
export function limitsOf(section: FormSection): DateLimits {
  const isDay = section.type === 'date';
  const isBirth = isDay && section.domainCode === 'DOB';
  const earliest = getMoment();
  const latest = getMoment().endOf('day');
  if (isBirth || !restrictOldDates(section)) earliest.subtract(MAX_AGE, 'years').startOf('day');
  if (!isBirth) latest.add(1, 'year');
  const format = isDay ? 'YYYY-MM-DD' : 'YYYY-MM-DDTHH:mm:ss';
  return { earliest: earliest.format(format), latest: latest.format(format) };
}
