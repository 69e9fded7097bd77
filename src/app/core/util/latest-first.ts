/**
 * A copy of the list. Compares the texts, which begin "YYYY-MM-DD": a list may be long. Those of one text keep their
 * order, and those without one come last.
 */
export function latestFirst<T>(list: readonly T[], dateOf: (item: T) => string | null | undefined): T[] {
  return [...list].sort((a, b) => compare(dateOf(b) ?? '', dateOf(a) ?? ''));
}

const compare = (a: string, b: string) => Number(a > b) - Number(a < b);
