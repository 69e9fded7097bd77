import { canBeAnswered } from '../model/field-types';
import type { FormSection } from '../model/form.types';
import { answersOf, isAnswered, isCodified, isMandatory, settingsOf } from '../model/values';
import { isWrongEmail } from './text/email-address';

/* Start steps that several types of field share. They prepare a section, and keep what it holds. */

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

/** What a field is called, as localized text or plain. */
export function labelOf(section: FormSection): FormSection['domainNameLocale'] {
  if (!isCodified(section)) return section.question;
  return section.domainNameLocale?.length ? section.domainNameLocale : section.domainName;
}

/** Why a field holds the form back, as label keys or finished texts. */
export function noticesOf(section: FormSection): string[] {
  const { selected, notValid, _error, _validationErr } = section;
  // A field that nobody has touched holds nothing at all, or no stars yet; the check of the form makes an empty text of
  // that.
  const isEmptied = (selected === '' || Array.isArray(selected)) && !isAnswered(section);
  const wrong = [
    notValid ? 'please_enter_valid_number' : '',
    isWrongEmail(section) ? 'enter_valid_mail' : '',
    _error ?? '',
    _validationErr ?? '',
  ].filter(Boolean);
  const isMissing = isEmptied && isMandatory(section) && canBeAnswered(section);
  return isMissing && !wrong.length ? ['form_field_mandatory'] : wrong;
}
