import type { FormSection } from '../model/form.types';
import { answersOf, isMandatory, settingsOf } from '../model/values';

/* Start steps that several types of field share. They prepare a section, and keep what it holds. */

/** Notes whether the field holds the form back. */
export function checkForMandatory(section: FormSection): void {
  section.completed = section.mandatory === 'false' || !!section.completed;
}

export function complete(section: FormSection): void {
  section.completed = true;
}

export function incomplete(section: FormSection): void {
  section.selected = '';
  checkForMandatory(section);
}

/** A text as it is typed. */
export function listenToInput(text: string, section: FormSection): void {
  section.selected = text;
  if (text) section.completed = true;
  else if (isMandatory(section)) section.completed = false;
}

/** Bounds and step of a number; a minimum of 0 means none. Without a step a decimal number is free. */
export function decideNumericSection(section: FormSection): void {
  const { maxValue, minValue, stepCounter } = settingsOf(section);
  section.maxValue = maxValue;
  section.minValue = Number(minValue) ? minValue : null;
  section.stepCounter = Number(stepCounter) ? stepCounter : section.type === 'numericDecimal' ? null : 1;
  section.completed = true;
}

/** The answer list itself: an answer added to `options` stays in the form. */
export function getValuesforSection(section: FormSection): void {
  section.options = answersOf(section);
}
