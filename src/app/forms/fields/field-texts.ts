import { canBeAnswered } from '../model/field-types';
import type { FormSection } from '../model/form.types';
import { isAnswered, isCodified, isMandatory } from '../model/values';
import { isWrongEmail } from './text/email-address';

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
