import { Pipe, type PipeTransform, inject } from '@angular/core';
import { LanguageService } from '../../../core/language/language.service';
import type { LocalizedText } from '../../../core/master/master.types';
import { firstOfEach } from '../../../core/util/groups';
import { entryFor } from '../../../core/translate/localized-text';
import { termMatcher } from './text-match';

type Absent = null | undefined;
type Fields = Readonly<Record<string, unknown>>;

/**
 * "SPECIDS": the term is a list of speciality ids; "GROUP": the items hold lists, and those are searched;
 * "LOCAL": copies of the items; "FACILITY", "LANGARRAY": the field holds a text in several languages.
 */
export type SearchMode = 'SPECIDS' | 'GROUP' | 'LOCAL' | 'FACILITY' | 'LANGARRAY';

/**
 * The items whose field contains the term; one whose field is no text stays.
 * `freeOn`: only doctors with a free time on that date.
 */
@Pipe({ name: 'search' })
export class SearchPipe implements PipeTransform {
  private readonly language = inject(LanguageService);

  transform<T extends object>(
    list: T[] | Absent,
    term: string | readonly string[] | Absent,
    field: string | Absent = '',
    mode?: SearchMode | Absent,
    localeField?: string | Absent,
    groupField = 'list',
    freeOn: string | false = false,
  ): T[] {
    if (!list) return [];
    if (mode === 'SPECIDS') {
      return term?.length ? list.filter((item) => term.includes((item as Fields)['specialityId'] as string)) : list;
    }
    if (!term) return freeOn ? withTimesOn(freeOn, list) : list;

    const matches = this.matcher(String(term), field ?? '', mode, localeField ?? 'name');
    if (mode === 'GROUP') return narrowGroups(list, groupField, matches);
    const found = list.filter(matches);
    if (mode === 'LOCAL') return found.map((item) => ({ ...item }));
    if (mode === 'FACILITY' || field !== 'resourceName') return found;
    const doctors = firstOfEach(found, (item) => (item as Fields)['resourceId']);
    return freeOn ? withTimesOn(freeOn, doctors) : doctors;
  }

  private matcher(term: string, field: string, mode: SearchMode | Absent, localeField: string) {
    const language = this.language.getCurrentLanguage();
    const matches = termMatcher(term, language);
    const localized = mode === 'FACILITY' || mode === 'LANGARRAY';
    return (item: object): boolean => {
      const value = (item as Fields)[field];
      const text = localized ? entryFor(value as LocalizedText, language)?.[localeField] : value;
      return typeof text !== 'string' || matches(text);
    };
  }
}

function narrowGroups<T extends object>(groups: T[], groupField: string, matches: (item: object) => boolean): T[] {
  return groups.flatMap((group) => {
    const found = ((group as Fields)[groupField] as object[] | Absent)?.filter(matches);
    return found?.length ? [{ ...group, [groupField]: found }] : [];
  });
}

function withTimesOn<T extends object>(date: string, list: T[]): T[] {
  return list.filter((item) => {
    const { fetchedDates } = item as { fetchedDates?: { daysAvailable?: Record<string, number> | Absent } | Absent };
    return (fetchedDates?.daysAvailable?.[date] ?? 0) > 0;
  });
}
