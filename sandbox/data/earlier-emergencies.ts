import { wallTime } from '../clock.ts';
import { zoneOf } from './facilities.ts';

/** A visit to the emergency room that was over when the demo began. */
export interface EarlierEmergency {
  visitId: string;
  uhid: string;
  facilityId: string;
  practitionerId: string;
  /** "YYYY-MM-DD HH:mm" on the facility's clock. */
  dateTime: string;
  paid: number;
  total: number;
}

/** In the last two months: paid in cash, by the insurer, and by the insurer in part. */
export const earlierEmergencies = (): EarlierEmergency[] => [
  visit('V4003', 'PG-233519', 'E1', `${monthBefore(1)}-18 21:40`, 300, 300),
  visit('V4002', 'PG-204817', 'E2', `${monthBefore(1)}-04 06:15`, 340, 340),
  visit('V4001', 'PG-204818', 'E1', `${monthBefore(2)}-21 13:05`, 180, 300),
];

function visit(visitId: string, uhid: string, practitionerId: string, dateTime: string, paid: number, total: number) {
  return { visitId, uhid, facilityId: '10', practitionerId, dateTime, paid, total };
}

function monthBefore(months: number): string {
  const [year = 0, month = 0] = wallTime(zoneOf('10')).split('-').map(Number);
  return new Date(Date.UTC(year, month - 1 - months)).toISOString().slice(0, 7);
}
