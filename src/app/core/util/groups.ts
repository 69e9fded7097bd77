/** Items whose keys have the same JSON text, in list order; the groups in the order in which their keys first occur. */
export function groupData<T>(list: readonly T[], keyOf: (item: T) => unknown): T[][] {
  const groups = new Map<string | undefined, T[]>();
  for (const item of list) {
    const key = JSON.stringify(keyOf(item)) as string | undefined;
    const group = groups.get(key);
    if (group) group.push(item);
    else groups.set(key, [item]);
  }
  return [...groups.values()];
}

/** The first item for each key, in list order. */
export function firstOfEach<T>(list: readonly T[], keyOf: (item: T) => unknown): T[] {
  const seen = new Set<unknown>();
  return list.filter((item) => !seen.has(keyOf(item)) && seen.add(keyOf(item)));
}

/**
 * The same, but keys that are whole numbers come first, in rising order: the providers' other apps show groups so.
 * 12 and "12" are one key.
 */
export function groupNumbersFirst<T>(list: readonly T[], keyOf: (item: T) => unknown): T[][] {
  const groups = Object.create(null) as Record<string, T[]>;
  for (const item of list) (groups[String(keyOf(item) ?? '')] ??= []).push(item);
  // An object lists such keys first by itself.
  return Object.values(groups);
}
