import type { ServiceRequest, ServiceRequestGroup } from './service-request.types';

/** The newest first; those whose time reads alike share a group. */
export function groupRequests(
  rows: readonly ServiceRequest[],
  textOf: (dttm: string | undefined) => string,
): ServiceRequestGroup[] {
  const groups = new Map<string, ServiceRequestGroup>();
  for (const row of [...rows].sort((a, b) => timeOf(b) - timeOf(a))) {
    const label = textOf(row.dttm);
    const key = label.replaceAll(' ', '');
    const group = groups.get(key);
    if (group) group.list.push(row);
    else groups.set(key, { key, label, list: [row] });
  }
  return [...groups.values()];
}

const timeOf = ({ dttm = '' }: ServiceRequest): number => Date.parse(dttm) || 0;
