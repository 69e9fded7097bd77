import type { SelectOptions } from './input.types';

/** Entries come from many lists, so their fields are read by the names that the page gives. */
export function fieldOf(entry: object | null | undefined, name: string | undefined): unknown {
  return entry && name !== undefined ? (entry as Record<string, unknown>)[name] : undefined;
}

export function textOf(value: unknown): string {
  return value == null ? '' : String(value as string | number | boolean);
}

/** Servers send a code now as a number, now as text. */
export function isSameValue(one: unknown, other: unknown): boolean {
  return one === other || (one != null && other != null && textOf(one) === textOf(other));
}

export function findEntry(list: readonly object[], field: string | undefined, value: unknown): object | undefined {
  // A code may be 0.
  return value || value === 0 ? list.find((entry) => isSameValue(fieldOf(entry, field), value)) : undefined;
}

type Translate = (key: string) => string;

/** What a chooser shows of an entry. */
export function shownText(entry: object, options: SelectOptions | undefined, translate: Translate): string {
  const text = textOf(fieldOf(entry, shownField(options)));
  return options?.translate && !isClearing(entry) ? translate(text) : text;
}

/** The entry that takes a choice back. */
export function clearingEntry(options: SelectOptions | undefined, translate: Translate): object {
  const text = translate(options?.first || 'SEARCHSELECT#CLEAR#VALUES');
  return { code: null, [shownField(options)]: text, type: 'CLEAR' };
}

export function isClearing(entry: object): boolean {
  return fieldOf(entry, 'type') === 'CLEAR' && fieldOf(entry, 'code') === null;
}

function shownField(options: SelectOptions | undefined): string {
  return options?.choose ?? options?.name ?? '';
}
