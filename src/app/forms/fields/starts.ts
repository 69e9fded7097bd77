import type { FieldStart } from '../state/form-context.types';
import { startDirectiveLinked } from './linked/directive-linked.start';
import { decideRating, decideToggleSection, startCheck, startRadio } from './choice/choice';
import { startSegment } from './choice/segment';
import { startSelect } from './choice/select';
import { startComposite } from './composite/composite';
import { checkForMandatory } from './initialisers';

/** The start step of each type of field that has one. */
export const STARTS: Partial<Record<string, FieldStart>> = {
  text: checkForMandatory,
  numericInteger: checkForMandatory,
  numericDecimal: checkForMandatory,
  directiveLinkedField: startDirectiveLinked,
  check: startCheck,
  compositeField: startComposite,
  radio: startRadio,
  rating: decideRating,
  segment: startSegment,
  select: startSelect,
  toggle: decideToggleSection,
};
