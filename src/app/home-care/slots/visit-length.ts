import type { HomeCareServiceGroup } from '../data/home-care.types';
import { type HomeCareOffering, minutesOf } from '../../visits/appointments/offering';

/**
 * Minutes that the services take together, but never more than the group's longest visit; 0 when nobody knows. One that
 * was taken out of a task needs none.
 */
export function visitLength(services: readonly HomeCareOffering[], group: HomeCareServiceGroup | undefined): number {
  // A further visit of a series that doesn't name its services.
  if (!services.length) return Number(group?.serviceDuration) || 0;
  const all = services.reduce((sum, service) => sum + (service.added === false ? 0 : minutesOf(service)), 0);
  const longest = Number(group?.serviceDuration) || Infinity;
  return Math.min(all, longest);
}
