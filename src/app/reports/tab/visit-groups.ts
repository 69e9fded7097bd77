import { groupData } from '../../core/util/groups';
import type { ClinicalReport } from '../../records/data/records.types';

/** What was written about one visit. */
export interface VisitGroup {
  encounterId?: string;
  list: ClinicalReport[];
}

const byDate = (a: ClinicalReport, b: ClinicalReport) => (a.reportDateTime ?? '').localeCompare(b.reportDateTime ?? '');

/** The oldest first. */
export const inOrder = (reports: readonly ClinicalReport[]) => [...reports].sort(byDate);

/** Each visit's reports in the order of the list; the visit that began last comes first. */
export function visitGroups(reports: readonly ClinicalReport[]): VisitGroup[] {
  return groupData(reports, ({ encounterId }) => encounterId)
    .sort(([a], [b]) => byDate(b, a))
    .map((list) => ({ encounterId: list[0].encounterId, list }));
}
