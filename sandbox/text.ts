import type { LocalizedText } from '../src/app/core/master/master.types.ts';

export type Language = 'en' | 'ar';
export type Text = Record<Language, string>;

/** A text as master data carries it: one entry for each language. */
export function localized(text: Text, field = 'name'): LocalizedText {
  return [
    { locale: 'en', [field]: text.en },
    { locale: 'ar', [field]: text.ar },
  ];
}

/** A text that somebody has sent is there in one language only. */
export function textIn(language: Language, text: string | Text): string {
  return typeof text === 'string' ? text : text[language];
}

export function languageOf(code: unknown): Language {
  return code === 'ar' ? 'ar' : 'en';
}
