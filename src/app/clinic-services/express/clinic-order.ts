import { getDistanceFromLatLonInKm } from '../../core/util/geo';
import type { DevicePoint, ExpressClinic } from './express.types';

export interface ListedExpressClinic extends ExpressClinic {
  /** Missing where the clinic isn't on the map. */
  latitude?: number;
  longitude?: number;
  /** Kilometres from the current point, with two decimals. */
  distance?: string;
}

/** Copies, nearest first. Those off the map come last, and without a current point the server's order stays. */
export function orderClinics(clinics: readonly ExpressClinic[], { lat, lng }: DevicePoint): ListedExpressClinic[] {
  const listed = clinics.map((clinic): ListedExpressClinic => {
    const place = placeOf(clinic);
    if (!place) return { ...clinic };
    const hasPoint = lat !== undefined && lng !== undefined;
    const distance = hasPoint
      ? getDistanceFromLatLonInKm(lat, lng, place.latitude, place.longitude).toFixed(2)
      : undefined;
    return { ...clinic, ...place, distance };
  });
  const away = ({ latitude, distance = '0' }: ListedExpressClinic) =>
    latitude === undefined ? Infinity : Number(distance);
  // Two that are off the map differ by nothing, though the difference of two infinities is no number.
  return listed.sort((a, b) => away(a) - away(b) || 0);
}

/** The first ones, which the map shows at once. */
export function nearGroup(
  clinics: readonly ListedExpressClinic[],
  { lat }: DevicePoint,
  count: number,
): ListedExpressClinic[] {
  const near = lat === undefined || Number.isNaN(count) ? clinics : clinics.slice(0, count);
  return near.filter(({ latitude }) => latitude !== undefined);
}

function placeOf({ geo_coordinates }: ExpressClinic): { latitude: number; longitude: number } | undefined {
  const [latitude, longitude] = String(geo_coordinates ?? '')
    .split(',')
    .map((part) => (part.trim() ? Number(part) : NaN));
  const isKnown = Number.isFinite(latitude) && Number.isFinite(longitude) && !!(latitude || longitude);
  return isKnown ? { latitude, longitude } : undefined;
}
