import type { Coordinates } from '../device/device.types';
import { getDistanceFromLatLonInKm } from '../util/geo';
import type { CheckInRestrictions, Facility, FacilityServices } from './master.types';

/** Nearest first; writes place, distance and check-in rules onto the entries. Without facilities the list stays as it is. */
export function sortByDistance(
  list: FacilityServices[],
  facilities: Facility[],
  reference: Coordinates,
): FacilityServices[] {
  if (!facilities.length) return list;
  const byId = new Map(facilities.map((facility) => [facility.facilityId, facility]));
  for (const entry of list) {
    const facility = byId.get(entry.facilityId);
    const place = readPlace(facility?.facilityGeoLocation);
    entry.facilityGeoLocation = place;
    entry.km = place ? getDistanceFromLatLonInKm(reference.lat, reference.lng, place.lat, place.lng) : Infinity;
    entry.checkInPolicy = facility?.facilityControls?.schedulingRules?.checkInPolicy?.restrictions;
    const limit = limitInKm(entry.checkInPolicy);
    if (limit !== undefined) entry.isWithinDistance = entry.km < limit;
  }
  // Equal distances, two unknown ones included, keep their order.
  return [...list].sort((a, b) => (a.km === b.km ? 0 : (a.km ?? 0) - (b.km ?? 0)));
}

function readPlace(text: string | undefined): { lat: string; lng: string } | undefined {
  const [lat, lng] = text?.split(',') ?? [];
  return lat && lng ? { lat, lng } : undefined;
}

function limitInKm(restrictions: CheckInRestrictions | undefined): number | undefined {
  const rule = restrictions?.geolocation;
  if (!rule) return undefined;
  return rule.unit === 'm' ? Number(rule.distance) / 1000 : Number(rule.distance);
}
