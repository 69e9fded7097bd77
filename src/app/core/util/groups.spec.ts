import { groupData } from './groups';

it('groupData puts equal keys together, in the order in which they first occur', () => {
  const items = ['B1', 'A1', 'B2'];
  expect(groupData(items, (item) => ({ code: item[0] }))).toEqual([['B1', 'B2'], ['A1']]);
});
