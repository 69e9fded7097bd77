import type { FormSection } from '../../model/form.types';
import { isCodified } from '../../model/values';

const ADDRESS = /^[\w.-]+@[\w.-]+\.[a-z]{2,4}$/i;

const checkIsEmailValid = (text: string): boolean => ADDRESS.test(text);

export const isEmailField = (section: FormSection): boolean => isCodified(section) && section.domainCode === 'PTEMAIL';

/** Only told to the patient: it holds no form back. */
export function isWrongEmail(section: FormSection): boolean {
  const { selected } = section;
  return isEmailField(section) && !!selected && !checkIsEmailValid(String(selected));
}
