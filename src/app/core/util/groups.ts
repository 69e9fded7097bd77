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
