import type { LocaleLabels } from '../master/master.types';
import { builtInText } from '../labels/label-table';

/** The server's text, else the built-in one, else the server's English, else the key; an empty text counts as missing. */
export function lookUpLabel(key: string, language: string, tables: readonly LocaleLabels[]): string {
  const servedIn = (locale: string) => {
    const labels = tables.find((table) => table.locale === locale)?.labels;
    return labels && Object.hasOwn(labels, key) && labels[key];
  };
  return servedIn(language) || builtInText(key, language) || servedIn('en') || key;
}

/** Fills the first "%name%" of each parameter. */
export function fillPlaceholders(text: string, parameters: Readonly<Record<string, unknown>>): string {
  // Given as a function, a value such as "A$&B" stays as it is.
  return Object.entries(parameters).reduce(
    (filled, [name, value]) => filled.replace(`%${name}%`, () => String(value ?? '')),
    text,
  );
}
