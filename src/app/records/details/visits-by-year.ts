import { groupData } from '../../core/util/groups';
import { latestFirst } from '../../core/util/latest-first';
import type { Visit } from '../data/records.types';

export interface VisitYear {
  year: string;
  list: Visit[];
}

/** The latest day first; the visits of one day keep their order. */
export function visitsByYear(visits: readonly Visit[]): VisitYear[] {
  return groupData(latestFirst(visits, dayOf), yearOf).map((list) => ({ year: yearOf(list[0]), list }));
}

const dayOf = ({ admnDate }: Visit) => (admnDate ?? '').slice(0, 10);
const yearOf = (visit: Visit) => dayOf(visit).slice(0, 4);
