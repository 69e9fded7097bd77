import { Pipe, type PipeTransform } from '@angular/core';

/**
 * The items that have (or with "NEQ" lack) the attribute's value, and whose field contains the term in any letter case.
 * The field may be a position, for items that are lists themselves.
 */
export function searchFilter<Item extends object>(
  list: readonly Item[] | null | undefined,
  term?: string | null,
  field?: string | number | null,
  attribute?: string | null,
  attributeValue?: unknown,
  comparison?: string | null,
): Item[] {
  const read = (item: Item, name: string | number) => (item as Record<string | number, unknown>)[name];
  let found = [...(list ?? [])];
  if (attribute && attributeValue) {
    found = found.filter((item) => (read(item, attribute) === attributeValue) !== (comparison === 'NEQ'));
  }
  if (term && field != null && field !== '') {
    const wanted = term.toLowerCase();
    found = found.filter((item) =>
      String(read(item, field) ?? '')
        .toLowerCase()
        .includes(wanted),
    );
  }
  return found;
}

/** No page uses it yet. */
@Pipe({ name: 'searchFilter' })
export class SearchFilterPipe implements PipeTransform {
  transform = searchFilter;
}
