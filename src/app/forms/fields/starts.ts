import type { FieldStart } from '../state/form-context.types';
import { checkForMandatory, getValuesforSection } from './initialisers';
import { startDirectiveLinked } from './linked/directive-linked.start';

/** The start step of each type of field that has one. */
export const STARTS: Partial<Record<string, FieldStart>> = {
  text: checkForMandatory,
  numericInteger: checkForMandatory,
  numericDecimal: checkForMandatory,
  radio: (section) => {
    checkForMandatory(section);
    getValuesforSection(section);
  },
  directiveLinkedField: startDirectiveLinked,
};
