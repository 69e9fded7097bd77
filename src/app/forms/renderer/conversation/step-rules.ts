import { readNumber } from '../../fields/number/number';
import { boundsOf, sliderValue } from '../../fields/number/slider';
import { canBeAnswered } from '../../model/field-types';
import type { FormSection } from '../../model/form.types';
import { isAnswered, isMandatory, isMultiple } from '../../model/values';

const INPUTS: Partial<Record<string, 'number' | 'date' | 'longText'>> = {
  numericIntegerRange: 'number',
  numericDecimalRange: 'number',
  date: 'date',
  longText: 'longText',
};
/** Whether the field holds what the patient answers. Linked forms are the clinic's. */
export function takesAnswer(section: FormSection, isReadOnly: boolean): boolean {
  return !isReadOnly && section.type !== 'directiveLinkedField' && canBeAnswered(section);
}

/** What the bar under a step of a conversation offers. */
export interface StepControls {
  /** What can be typed or picked in the bar itself. */
  input?: 'number' | 'date' | 'longText';
  canSkip: boolean;
  canContinue: boolean;
  /** Label key; for a step without input. */
  label: string;
}

export function controlsOf(section: FormSection, isReadOnly: boolean): StepControls {
  const { type } = section;
  const input = isReadOnly ? undefined : INPUTS[type];
  // A switch that is off is an answer too.
  const isOptional = ['rating', 'file', 'toggle'].includes(type) || (type === 'segment' && isMultiple(section));
  const canContinue = !!input || isOptional || !takesAnswer(section, isReadOnly) || isAnswered(section);
  return {
    input,
    canSkip: !isMandatory(section),
    canContinue,
    label: type === 'rating' ? 'Choose rating' : canContinue ? 'Continue' : 'Please select',
  };
}

/** A typed number as the slider keeps it; nothing for one that it couldn't show. */
export function typedValue(section: FormSection, text: string): number | string | undefined {
  const number = readNumber(text);
  const { min, max } = boundsOf(section);
  return number >= min && number <= max ? sliderValue(section, number) : undefined;
}
