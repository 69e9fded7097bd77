import type {
  DisplayCondition,
  DomainControls,
  FormAnswer,
  FormSection,
  FormTopic,
} from '../../../src/app/forms/model/form.types.ts';
import type { LocalizedText } from '../../../src/app/core/master/master.types.ts';

/* Short forms for the records of which the server's forms are made. English first: answers are stored in it. */

export const text = (en: string, ar: string): LocalizedText => [
  { locale: 'en', text: en },
  { locale: 'ar', text: ar },
];

type More = Partial<FormSection>;

/** A field that has a code, by which others refer to it. */
export function coded(
  type: string,
  domainCode: string,
  en: string,
  ar: string,
  domainControls: DomainControls = {},
  more: More = {},
): FormSection {
  const names = { domainName: en, domainNameLocale: text(en, ar) };
  return { type, codify: 'Y', domainCode, ...names, mandatory: 'false', domainControls, ...more };
}

/** A question that keeps its settings in itself. */
export function question(type: string, domainCode: string, en: string, ar: string, more: More = {}): FormSection {
  return { type, codify: 'N', domainCode, question: text(en, ar), answer: [], mandatory: 'false', ...more };
}

export function answer(en: string, ar: string, more: Partial<FormAnswer> = {}): FormAnswer {
  return { code: en.toUpperCase().replace(/\W+/g, ''), localName: text(en, ar), ...more };
}

export const yesNo = (): FormAnswer[] => [answer('Yes', 'نعم'), answer('No', 'لا')];

/** Shown while another field of the topic has that answer. */
export const when = (code: string, value: unknown, lg = ''): DisplayCondition => ({
  conditional: true,
  conditionalFieldCode: code,
  conditionalFieldValue: value,
  operation: { lg, eq: false },
});

export function topic(id: string, en: string, ar: string, sections: FormSection[], more: Partial<FormTopic> = {}) {
  return { id, topic: en, topicLocale: text(en, ar), displayOption: 'E', sections, ...more } satisfies FormTopic;
}

export const MANDATORY: More = { mandatory: 'true' };
