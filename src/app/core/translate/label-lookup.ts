import type { LocaleLabels } from '../master/master.types';
import { builtInText } from '../labels/label-table';

type Tables = readonly LocaleLabels[];

/** The server's text, else the built-in one; an empty text counts as missing. */
export function findLabel(key: string, language: string, tables: Tables): string | undefined {
  const labels = tables.find((table) => table.locale === language)?.labels;
  return (labels && Object.hasOwn(labels, key) && labels[key]) || builtInText(key, language);
}

/** In English where the language lacks it, and as the key where that lacks it too. */
export function lookUpLabel(key: string, language: string, tables: Tables): string {
  return findLabel(key, language, tables) || findLabel(key, 'en', tables) || key;
}

/** Fills the first "%name%" of each parameter. */
export function fillPlaceholders(text: string, parameters: Readonly<Record<string, unknown>>): string {
  // Given as a function, a value such as "A$&B" stays as it is.
  return Object.entries(parameters).reduce(
    (filled, [name, value]) => filled.replace(`%${name}%`, () => String(value ?? '')),
    text,
  );
}
