export interface Built<T> {
  rows: readonly T[];
  /** For `appListEnd`; null when the whole list is built. */
  end: number | null;
}

/**
 * Builds a long list in portions: the first at once, each next one when its end comes near. Search and filter the
 * whole list, then hand it over in the template:
 *
 *     @let shown = built.of(found);
 *     @for (doctor of shown.rows; track doctor) { … }
 *     <div [appListEnd]="shown.end" (reached)="built.more()"></div>
 *
 * `startsAnewWith` answers a value, such as the search text; when it changes, only the first portion stays built.
 */
export function builtRows({ portion = 10, startsAnewWith = (): unknown => undefined } = {}) {
  let count = portion;
  let builtFor: unknown;

  function limit(): number {
    const now = startsAnewWith();
    if (now !== builtFor) count = portion;
    builtFor = now;
    return count;
  }

  return {
    of<T>(list: readonly T[] | null | undefined): Built<T> {
      const rows = list?.slice(0, limit()) ?? [];
      return { rows, end: list && list.length > rows.length ? rows.length : null };
    },

    /** For rows under headers. The groups are copies: track them by `$index` or a key. */
    ofGroups<G extends { list: readonly unknown[] }>(groups: readonly G[] | null | undefined): Built<G> {
      const rows: G[] = [];
      let left = limit();
      for (const group of groups ?? []) {
        if (left > 0) rows.push({ ...group, list: group.list.slice(0, left) });
        left -= group.list.length;
        if (left < 0) return { rows, end: count };
      }
      return { rows, end: null };
    },

    more(): void {
      count += portion;
    },

    /** For a row that is to be seen at once. */
    reach(index: number): void {
      count = Math.max(count, index + portion);
    },
  };
}
