import type { CheckinStatus } from '../../core/flows/appointment.types';
import type { SchedulePolicy, Zone } from '../../core/master/master.types';
import { getMoment, wallTimeIn, type Moment } from '../../core/util/dates';

export interface WindowResult {
  /** Now lies inside the window, whose bounds belong to it. */
  validate: boolean;
  /** The window has not opened yet. */
  refDateTimeExceeded: boolean;
}

type Period = SchedulePolicy['minPeriod'];

const UNITS: Partial<Record<string, 'hours' | 'minutes' | 'days'>> = { H: 'hours', M: 'minutes', D: 'days' };
const DIRECTIONS: Partial<Record<string, number>> = { BEFORE: -1, AFTER: 1 };
const VIDEO_STATES: Partial<Record<string, CheckinStatus>> = {
  FINISH: 'CHECKEDIN',
  CANCEL: 'CANCELLED',
  PAUSE: 'PAUSE',
  STARTED: 'PAUSE',
  WAITING: 'PAUSE',
};

/** The appointment's wall time in the zone, moved by the period; days keep the clock reading over a clock change. */
export function getRefDateTime(
  period: Period,
  unit: string | undefined,
  direction: string | undefined,
  appointmentTime: string | undefined,
  zone: Zone,
): Moment {
  const time = wallTimeIn(zone, appointmentTime ?? '', 'YYYY-MM-DD HH:mm');
  const amount = Number(period) * (DIRECTIONS[direction ?? ''] ?? 0);
  const name = UNITS[unit ?? ''];
  return name && Number.isFinite(amount) ? time.add(amount, name) : time;
}

/** `zone` is the facility's. */
export function checkWithinPolicyTime(
  appointmentTime: string | undefined,
  policy: SchedulePolicy | undefined,
  zone: Zone,
): WindowResult {
  const opening =
    policy && isBound(policy.minPeriod)
      ? getRefDateTime(policy.minPeriod, policy.minPeriodUnit, policy.minPeriodFactor, appointmentTime, zone)
      : getMoment('1999-01-01');
  const tooEarly = getMoment().isBefore(opening);
  return { validate: !tooEarly && !checkAfterPolicyTime(appointmentTime, policy, zone), refDateTimeExceeded: tooEarly };
}

/** The window has closed. */
export function checkAfterPolicyTime(
  appointmentTime: string | undefined,
  policy: SchedulePolicy | undefined,
  zone: Zone,
): boolean {
  const closing =
    policy && isBound(policy.maxPeriod)
      ? getRefDateTime(policy.maxPeriod, policy.maxPeriodUnit, policy.maxPeriodFactor, appointmentTime, zone)
      : getMoment('2099-12-31');
  return getMoment().isAfter(closing);
}

/** `status` is the consultation status of a video appointment, the `checkedIn` text of any other. */
export function isCheckedIn(status: string | null | undefined, type: string | undefined): CheckinStatus {
  if (type === 'VIDEO') return VIDEO_STATES[status ?? ''] ?? 'YETTOCHECKIN';
  return status === 'true' ? 'CHECKEDIN' : 'YETTOCHECKIN';
}

/** "No bound" is a missing period, the empty text or the number 0; the text "0" is the appointment time itself. */
function isBound(period: Period): boolean {
  return !!period;
}
