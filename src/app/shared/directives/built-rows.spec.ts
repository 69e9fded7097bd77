/*
 * Checks which rows a list built in portions hands out and which end it reports, for plain lists
 * and for groups.
 */
import { builtRows } from './built-rows';

describe('builtRows', () => {
  it('builds a portion more each time, and begins anew with each search', () => {
    let search = '';
    const built = builtRows({ portion: 2, startsAnewWith: () => search });
    const list = [1, 2, 3, 4];
    expect(built.of(list)).toEqual({ rows: [1, 2], end: 2 });
    built.more();
    // A new array with the same search keeps the larger count.
    expect(built.of([...list])).toEqual({ rows: list, end: null });

    search = 'x';
    expect(built.of([])).toEqual({ rows: [], end: null });
    // `of` has seen "x" in between, so the empty search counts as a change.
    search = '';
    expect(built.of(list).rows).toEqual([1, 2]);
    // Raises the count to 2 + 2 = 4, so index 2 is built.
    built.reach(2);
    expect(built.of(list).rows).toContain(3);
  });

  it.each([
    ['ab c', 'ab c', null],
    ['ab cd', 'ab c', 3],
    ['abc d', 'abc', 3],
    ['abcd', 'abc', 3],
  ])('counts three rows across the groups "%s", and leaves no header without rows', (groups, shown, end) => {
    // "ab cd" takes two rows, then one of the next group; "abc d" uses up all three, so the second
    // group is dropped with its header.
    const built = builtRows({ portion: 3 }).ofGroups(groups.split(' ').map((group) => ({ list: [...group] })));
    expect([built.rows.map(({ list }) => list.join('')).join(' '), built.end]).toEqual([shown, end]);
  });
});
