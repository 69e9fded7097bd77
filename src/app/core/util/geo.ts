const EARTH_RADIUS_KM = 6371;

/** Great-circle distance (haversine formula); coordinates may be texts. */
export function getDistanceFromLatLonInKm(
  lat1: number | string,
  lng1: number | string,
  lat2: number | string,
  lng2: number | string,
): number {
  const from = radians(lat1);
  const to = radians(lat2);
  const a =
    Math.sin((to - from) / 2) ** 2 + Math.cos(from) * Math.cos(to) * Math.sin((radians(lng2) - radians(lng1)) / 2) ** 2;
  return 2 * EARTH_RADIUS_KM * Math.atan2(Math.sqrt(a), Math.sqrt(1 - a));
}

function radians(degrees: number | string): number {
  return (Number(degrees) * Math.PI) / 180;
}
