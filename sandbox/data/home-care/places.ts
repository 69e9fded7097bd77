import type { Text } from '../../text.ts';
import { homeCareGroups, type HomeCareGroupCode } from './groups.ts';

interface Point {
  lat: number;
  lng: number;
}

const ALL = homeCareGroups();

/** Where the teams go; on the maps these are streets. */
const SERVED: (Point & { groups: HomeCareGroupCode[] })[] = [
  { lat: 24.7136, lng: 46.6753, groups: ALL },
  { lat: 24.7743, lng: 46.7386, groups: ALL },
  { lat: 24.6877, lng: 46.7219, groups: ALL },
  { lat: 24.7338, lng: 46.7653, groups: ['LABHOME'] },
];

/** The same, as the page about home services names it: quarters by part of town. */
export const COVERED_AREAS: { code: string; name: Text; quarters: Text[] }[] = [
  {
    code: '1',
    name: { en: 'North Riyadh', ar: 'شمال الرياض' },
    quarters: [
      { en: 'Al Fajr', ar: 'الفجر' },
      { en: 'Al Malqa', ar: 'الملقا' },
      { en: 'Al Nakheel', ar: 'النخيل' },
    ],
  },
  {
    code: '2',
    name: { en: 'Central Riyadh', ar: 'وسط الرياض' },
    quarters: [
      { en: 'Al Arz', ar: 'الأرز' },
      { en: 'Al Olaya', ar: 'العليا' },
    ],
  },
  {
    code: '3',
    name: { en: 'East Riyadh (laboratory only)', ar: 'شرق الرياض (المختبر فقط)' },
    quarters: [{ en: 'Al Rawdah', ar: 'الروضة' }],
  },
];

const REACH_KM = 15;
const KM_PER_DEGREE = 111.2;

/** What the nearest known place has; nothing when it is too far away. */
export function groupsAt(point: Point): HomeCareGroupCode[] {
  const [nearest] = SERVED.map((place) => ({ place, km: distance(place, point) })).sort((a, b) => a.km - b.km);
  return nearest && nearest.km <= REACH_KM ? nearest.place.groups : [];
}

function distance(a: Point, b: Point): number {
  const east = (a.lng - b.lng) * Math.cos((a.lat * Math.PI) / 180);
  return Math.hypot(a.lat - b.lat, east) * KM_PER_DEGREE;
}
