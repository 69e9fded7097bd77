import type { PractitionerSearchResult } from '../data/discovery.types';
import { type DoctorSort, availableFilters, filteredDoctors } from './doctor-filter';

function doctor(name: string, specialities?: string[] | null, skills?: string[]): PractitionerSearchResult {
  const entries = (ids?: string[] | null) => ids?.map((id) => ({ id, name: id }));
  return { id: name, name, specialities: entries(specialities), skills: entries(skills) };
}

const FOUND = [
  doctor('adams', ['12'], ['a']),
  doctor('Baker', ['12', '12'], ['b']),
  doctor('ADAMS', ['7'], ['a', 'b']),
  doctor('Clark', null),
];

it('counts how often each speciality and skill is listed, in the order in which they first come', () => {
  const counts = (doctors: PractitionerSearchResult[]) =>
    availableFilters(doctors).map(({ filterType, filters }) => [
      filterType,
      ...filters.map(({ id, count }) => `${id}: ${count}`),
    ]);
  expect(counts(FOUND)).toEqual([
    ['speciality', '12: 3', '7: 1'],
    ['skills', 'a: 2', 'b: 2'],
  ]);
  expect(counts([doctor('Adams', [], ['a'])])).toEqual([['skills', 'a: 1']]);
  expect(counts([doctor('Clark')])).toEqual([]);
});

it.each<[string, string[], DoctorSort, string[]]>([
  ['all without a tick', [], 'NONE', ['adams', 'Baker', 'ADAMS', 'Clark']],
  ['either of two specialities', ['12', '7'], 'NONE', ['adams', 'Baker', 'ADAMS']],
  ['speciality and skill together', ['12', 'b'], 'NONE', ['Baker']],
  ['a doctor once who has both skills', ['7', 'b', 'a'], 'NONE', ['ADAMS']],
  ['names from A to Z, equal ones in their order', [], 'PRACTASC', ['adams', 'ADAMS', 'Baker', 'Clark']],
  ['names from Z to A, equal ones in their order', [], 'PRACTDESC', ['Clark', 'Baker', 'adams', 'ADAMS']],
  ['ticks and order together', ['12'], 'PRACTDESC', ['Baker', 'adams']],
])('shows %s', (_, ticked, sort, expected) => {
  const categories = availableFilters(FOUND);
  for (const option of categories.flatMap(({ filters }) => filters)) option.selected = ticked.includes(option.id ?? '');
  expect(filteredDoctors(FOUND, categories, sort).map(({ name }) => name)).toEqual(expected);
  expect(FOUND.map(({ name }) => name)).toEqual(['adams', 'Baker', 'ADAMS', 'Clark']);
});
