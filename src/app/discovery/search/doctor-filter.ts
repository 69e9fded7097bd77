import type { LocalizedNames, PractitionerSearchResult } from '../data/discovery.types';

export interface DoctorFilterOption {
  id?: string;
  name?: string;
  specialityName?: LocalizedNames;
  skillName?: LocalizedNames;
  /** How many of the found doctors list it. */
  count: number;
  selected?: boolean;
}

export interface DoctorFilterCategory {
  filterType: 'speciality' | 'skills';
  /** Label key. */
  label: string;
  /** The filter sheet shows its options. */
  selected: boolean;
  filters: DoctorFilterOption[];
  /** The field of its options that holds the localized name. */
  locale: 'specialityName' | 'skillName';
}

export interface DoctorSortOption {
  /** Label key. */
  label: string;
  value: 'PRACTASC' | 'PRACTDESC' | 'NONE';
}
export type DoctorSort = DoctorSortOption['value'];

export const SORT_OPTIONS: readonly DoctorSortOption[] = [
  { label: 'COMMONSRCH#SORT#OPTION#ASC', value: 'PRACTASC' },
  { label: 'COMMONSRCH#SORT#OPTION#DESC', value: 'PRACTDESC' },
  { label: 'COMMONSRCH#SORT#OPTION#NONE', value: 'NONE' },
];

/** The specialities and skills of the found doctors; a category without any is left out. */
export function availableFilters(doctors: readonly PractitionerSearchResult[]): DoctorFilterCategory[] {
  const categories: DoctorFilterCategory[] = [
    {
      filterType: 'speciality',
      label: 'COMMON#SEARCH#FILTERBY#SPECIALITY',
      selected: true,
      filters: countedOptions(doctors.map(({ specialities }) => specialities)),
      locale: 'specialityName',
    },
    {
      filterType: 'skills',
      label: 'COMMON#SEARCH#FILTERBY#SKILL',
      selected: false,
      filters: countedOptions(doctors.map(({ skills }) => skills)),
      locale: 'skillName',
    },
  ];
  return categories.filter(({ filters }) => filters.length);
}

/** Any ticked option of a category does, but every category with a tick counts. */
export function filteredDoctors<Doctor extends PractitionerSearchResult>(
  doctors: readonly Doctor[],
  categories: readonly DoctorFilterCategory[],
  sort: DoctorSort,
): Doctor[] {
  const wanted = categories
    .map(({ filterType, filters }) => ({ filterType, ids: filters.filter((one) => one.selected).map(({ id }) => id) }))
    .filter(({ ids }) => ids.length);
  const kept = doctors.filter((doctor) =>
    wanted.every(({ filterType, ids }) =>
      (filterType === 'speciality' ? doctor.specialities : doctor.skills)?.some((one) => ids.includes(one?.id)),
    ),
  );
  return sort === 'NONE' ? kept : kept.sort((a, b) => (sort === 'PRACTASC' ? byName(a, b) : byName(b, a)));
}

type Listed = Omit<DoctorFilterOption, 'count'>;

function countedOptions(lists: readonly (readonly (Listed | null)[] | null | undefined)[]): DoctorFilterOption[] {
  const options = new Map<string | undefined, DoctorFilterOption>();
  for (const listed of lists.flatMap((list) => list ?? [])) {
    if (!listed) continue;
    const option = options.get(listed.id) ?? { ...listed, count: 0 };
    option.count++;
    options.set(listed.id, option);
  }
  return [...options.values()];
}

/** By character codes, in capitals. */
function byName(a: PractitionerSearchResult, b: PractitionerSearchResult): number {
  const [one, other] = [a, b].map(({ name }) => (name ?? '').toUpperCase());
  return one < other ? -1 : Number(one > other);
}
