import type { FormSection } from '../../model/form.types';

/** The text itself is composed by the rules of the form. */
export function startRichText(section: FormSection): void {
  section._selectedTemplateLanguage ??= section.template?.[0]?.templatelanguage;
}
