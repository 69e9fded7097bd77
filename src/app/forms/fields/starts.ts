import type { FieldStart } from '../state/form-context.types';
import { decideDate } from './date/calendar';
import { decideTimePeriod } from './date/time-period';
import { checkForMandatory, getValuesforSection } from './initialisers';

/** The start step of each type of field that has one. */
export const STARTS: Partial<Record<string, FieldStart>> = {
  text: checkForMandatory,
  numericInteger: checkForMandatory,
  numericDecimal: checkForMandatory,
  radio: (section) => {
    checkForMandatory(section);
    getValuesforSection(section);
  },
  date: checkForMandatory,
  dateAndTime: checkForMandatory,
  time: checkForMandatory,
  dateTimeSegment: (section) => {
    checkForMandatory(section);
    decideDate(section);
  },
  timePeriod: (section) => {
    checkForMandatory(section);
    decideTimePeriod(section);
  },
};
