import type { Visit } from '../data/records.types';

export interface VisitYear {
  year: string;
  list: Visit[];
}

/** The latest day first; the visits of one day keep their order. Works on the texts: a list may be long. */
export function visitsByYear(visits: readonly Visit[]): VisitYear[] {
  const dayOf = ({ admnDate }: Visit) => (admnDate ?? '').slice(0, 10);
  const years = new Map<string, Visit[]>();
  for (const visit of [...visits].sort((a, b) => compare(dayOf(b), dayOf(a)))) {
    const year = dayOf(visit).slice(0, 4);
    const list = years.get(year);
    if (list) list.push(visit);
    else years.set(year, [visit]);
  }
  return [...years].map(([year, list]) => ({ year, list }));
}

const compare = (a: string, b: string) => (a < b ? -1 : a > b ? 1 : 0);
