import type { LocalizedEntry, LocalizedText } from '../master/master.types';

type Localized = LocalizedText | null | undefined;

/** The entry of the language, else the first one. */
export function entryFor(list: Localized, language: string): LocalizedEntry | undefined {
  // A text in the place of the list counts as no entry.
  return Array.isArray(list) ? (list.find((entry) => entry.locale === language) ?? list[0]) : undefined;
}

/** That entry's field, when it is a text and not blank. */
export function textFor(list: Localized, language: string, field: string): string | undefined {
  const text = entryFor(list, language)?.[field];
  return typeof text === 'string' && text.trim() ? text : undefined;
}

/** As `textFor`, but a blank text gives way to the first entry's. */
export function textOrFirst(list: Localized, language: string, field: string): string | undefined {
  return textFor(list, language, field) ?? textFor(list?.slice(0, 1), language, field);
}
