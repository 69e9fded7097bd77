import { fillDefault } from '../rules/conditions';
import type { FieldStart } from '../state/form-context.types';
import { decideDate } from './date/calendar';
import { decideTimePeriod } from './date/time-period';
import { startNumber } from './number/number';
import { startSlider } from './number/slider';
import { startRichText } from './rich-text/rich-text.start';
import { startText } from './text/patient';
import { startDirectiveLinked } from './linked/directive-linked.start';
import { decideRating, decideToggleSection, startCheck, startRadio } from './choice/choice';
import { startSegment } from './choice/segment';
import { startSelect } from './choice/select';
import { startComposite } from './composite/composite';
import { checkForMandatory } from './shared-starts';

/** The start step of each type of field that has one. */
export const STARTS: Partial<Record<string, FieldStart>> = {
  text: startText,
  longText: checkForMandatory,
  addendum: checkForMandatory,
  masterLinked: checkForMandatory,
  richTextEditor: startRichText,
  numericInteger: startNumber,
  numericDecimal: startNumber,
  numericIntegerRange: startSlider,
  numericDecimalRange: startSlider,
  date: checkForMandatory,
  dateAndTime: checkForMandatory,
  time: checkForMandatory,
  dateTimeSegment: (section) => {
    checkForMandatory(section);
    decideDate(section);
  },
  timePeriod: (section) => {
    checkForMandatory(section);
    // Notes the usual unit, which only an empty field takes.
    fillDefault(section);
    decideTimePeriod(section);
  },
  directiveLinkedField: startDirectiveLinked,
  check: startCheck,
  compositeField: startComposite,
  radio: startRadio,
  rating: decideRating,
  segment: startSegment,
  select: startSelect,
  toggle: decideToggleSection,
};
