import { Injectable, Pipe, type PipeTransform } from '@angular/core';

interface Service {
  type?: string | null;
  conceptCode?: string | null;
  selected?: boolean;
}

export interface ServiceTypeFilter {
  /** "ALL" stands for every type. */
  code: string;
  checked?: boolean;
}

/** The services of the checked types; marks those that count as chosen. No page uses it yet. */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'homeCareServiceFilter' })
export class HomeCareServiceFilterPipe implements PipeTransform {
  transform<T extends Service>(
    services: T[] | null | undefined,
    options: readonly ServiceTypeFilter[] | null | undefined,
    conceptCodes?: readonly string[] | null,
  ): T[] {
    const list = services ?? [];
    const codes = (options ?? []).filter((option) => option.checked).map((option) => option.code);
    if (!codes.length) return list;
    const all = codes.includes('ALL');
    for (const service of list) service.selected = all || codes.includes(service.type ?? '');
    if (all) return list;

    const found = list.filter((service) => service.selected);
    if (conceptCodes?.length) {
      for (const service of found) service.selected = conceptCodes.includes(service.conceptCode ?? '');
    }
    return found;
  }
}
