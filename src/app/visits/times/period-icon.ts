import { cloudyNightOutline, moonOutline, partlySunnyOutline, sunnyOutline } from 'ionicons/icons';

import { type SlotPeriod, checkSlotPeriod } from './slot-parsing';

const PERIOD_ICONS: Record<SlotPeriod, string> = {
  MORNING: partlySunnyOutline,
  NOON: sunnyOutline,
  EVENING: cloudyNightOutline,
  NIGHT: moonOutline,
};

export function periodIcon(date: string, time: string): string {
  return PERIOD_ICONS[checkSlotPeriod(date, time) ?? 'NOON'];
}
