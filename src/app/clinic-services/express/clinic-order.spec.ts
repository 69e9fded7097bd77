import { nearGroup, orderClinics } from './clinic-order';
import type { ExpressClinic } from './express.types';

/** So many kilometres north of the equator at longitude 0. */
const at = (code: string, km?: number) =>
  ({ code, geo_coordinates: km === undefined ? undefined : `${km / 111.19492664}, 0` }) as ExpressClinic;
const codes = (list: ExpressClinic[]) => list.map(({ code }) => code).join('');

it.each([
  ['by the hundredth of a kilometre', [at('a', 1.236), at('b', 1.2341)], 'ba'],
  ["in the server's order where they are as far", [at('a', 1.2341), at('b', 1.231)], 'ab'],
  [
    'those off the map last',
    [at('a'), { ...at('b'), geo_coordinates: '0,0' }, { ...at('c'), geo_coordinates: 'north' }, at('d', 9)],
    'dabc',
  ],
])('lists clinics %s', (_, clinics, expected) => {
  const before = structuredClone(clinics);
  expect(codes(orderClinics(clinics, { lat: 0, lng: 0 }))).toBe(expected);
  expect(clinics).toEqual(before);
});

it('keeps the order of the server, and fits all pins, where there is no current point', () => {
  const listed = orderClinics([at('a', 9), at('b', 1), at('c', 4)], {});
  expect(codes(listed)).toBe('abc');
  expect(listed[0].distance).toBeUndefined();
  expect(codes(nearGroup(listed, {}, 1))).toBe('abc');
});

it('fits the nearest ones that have a pin', () => {
  const point = { lat: 0, lng: 0 };
  const listed = orderClinics([at('a', 9), at('b', 1), at('c')], point);
  expect(['1', '3', 'none'].map((count) => codes(nearGroup(listed, point, Number(count))))).toEqual(['b', 'ba', 'ba']);
});
