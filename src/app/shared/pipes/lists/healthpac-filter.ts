import { Pipe, type PipeTransform } from '@angular/core';
import type { FilterSelection, PackageFilterGroup, PackageFilterOption } from '../../../core/constants/rules';

type Absent = null | undefined;

/** What filters read of a health package. */
export interface FilteredPackage {
  _filterValues?: Readonly<Record<string, unknown>>;
  filters?: { gender?: string | null; minAge?: number | null; maxAge?: number | null } | null;
}

/** A group of choices; the older form has only a type and options. */
export interface PackageFilter {
  type: string;
  selection?: FilterSelection;
  attribute?: PackageFilterGroup['attribute'];
  options: Partial<PackageFilterOption>[];
}

/** The packages that pass the chosen filters. Choices are ticked in place, so callers pass a new marker each time. */
@Pipe({ name: 'healthpacFilter' })
export class HealthpacFilterPipe implements PipeTransform {
  transform<T extends FilteredPackage>(
    packages: T[] | Absent,
    filters: readonly PackageFilter[] | Absent,
    filterMode = false,
    _changeMarker?: unknown,
  ): T[] {
    const active = (filters ?? [])
      .map((filter) => ({ ...filter, options: filter.options.filter((option) => option.selected) }))
      .filter((filter) => filter.options.length);
    return (packages ?? []).filter((item) =>
      filterMode ? active.every((filter) => passesFilter(item, filter)) : passesOldFilters(item, active),
    );
  }
}

function passesFilter({ _filterValues: values = {} }: FilteredPackage, filter: PackageFilter): boolean {
  const { attribute = '', options } = filter;
  const selection = filter.selection === 'child' ? options[0].selection : filter.selection;
  if (typeof attribute !== 'string') {
    const ranges = options.flatMap((option) => option.range ?? []);
    const start = Math.max(Number(values[attribute.minAttribute]), Math.min(...ranges.map(({ min }) => min)));
    const end = Math.min(Number(values[attribute.maxAttribute]), Math.max(...ranges.map(({ max }) => max)));
    return selection !== 'range' || start < end;
  }
  const value = values[attribute];
  const pool: unknown[] = options.flatMap((option) => option.filter ?? []);
  switch (selection) {
    case 'in':
      return pool.includes(value);
    case 'nin':
      return !pool.includes(value);
    case 'compare':
      return (
        (Array.isArray(value) || typeof value === 'string') && pool.some((entry) => value.includes(entry as string))
      );
    default:
      return true;
  }
}

function passesOldFilters({ filters: limits }: FilteredPackage, filters: PackageFilter[]): boolean {
  const { gender, minAge, maxAge } = limits ?? {};
  const chosen = (type: string) => filters.filter((filter) => filter.type === type).flatMap(({ options }) => options);
  const genders = gender && gender !== 'A' ? chosen('gender') : [];
  const ages = minAge != null && maxAge != null ? chosen('age') : [];
  return (
    (!genders.length || genders.some(({ key }) => key === gender)) &&
    (!ages.length || ages.some(({ range }) => range && minAge! <= range.max && maxAge! >= range.min))
  );
}
