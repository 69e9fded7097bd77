import type { SchedulePolicy } from '../../core/master/master.types';
import { checkAfterPolicyTime, checkWithinPolicyTime, getRefDateTime, isCheckedIn } from './time-window';

const CHECK_IN: SchedulePolicy = {
  minPeriod: 2,
  minPeriodUnit: 'H',
  minPeriodFactor: 'BEFORE',
  maxPeriod: '10',
  maxPeriodUnit: 'M',
  maxPeriodFactor: 'AFTER',
};

/** Where an instant lies for an appointment at 10:00 in Riyadh, which is 07:00 in Greenwich. */
function placeOf(now: string, policy: SchedulePolicy | undefined): string {
  vi.setSystemTime(now);
  const { validate, refDateTimeExceeded } = checkWithinPolicyTime('2026-07-01 10:00', policy, 'Asia/Riyadh');
  return [refDateTimeExceeded && 'before', validate && 'inside'].filter(Boolean).join() || 'after';
}

it("takes no facility's id for a zone", () => {
  type ZoneOf<Check extends (...all: never[]) => unknown> = Parameters<Check>[2];
  expectTypeOf<'10'>().not.toExtend<ZoneOf<typeof checkWithinPolicyTime>>();
  expectTypeOf<'10'>().not.toExtend<ZoneOf<typeof checkAfterPolicyTime>>();
});

describe('policy window, with the device in New York', () => {
  beforeEach(() => {
    vi.stubEnv('TZ', 'America/New_York');
    expect(new Date('2026-07-01').getTimezoneOffset()).toBe(240);
  });

  it.each([
    ['2026-07-01T04:59:59Z', 'before'],
    ['2026-07-01T05:00:00Z', 'inside'],
    ['2026-07-01T07:10:00Z', 'inside'],
    ['2026-07-01T07:10:01Z', 'after'],
    ['2026-07-01T10:00:00-04:00', 'after'],
  ])("goes by the facility's clock: %s is %s", (now, place) => {
    expect(placeOf(now, CHECK_IN)).toBe(place);
  });

  it.each<[string, SchedulePolicy | undefined, string, string]>([
    ['no policy', undefined, 'inside', 'inside'],
    ['empty texts', { ...CHECK_IN, minPeriod: '', maxPeriod: '' }, 'inside', 'inside'],
    ['the number 0', { ...CHECK_IN, minPeriod: 0, maxPeriod: 0 }, 'inside', 'inside'],
    ['the text "0"', { ...CHECK_IN, minPeriod: '0', maxPeriod: '0' }, 'before', 'after'],
    ['absent periods', {}, 'inside', 'inside'],
  ])('with %s: a minute early and a minute late', (_name, policy, early, late) => {
    expect([placeOf('2026-07-01T06:59:00Z', policy), placeOf('2026-07-01T07:01:00Z', policy)]).toEqual([early, late]);
  });

  // London's clocks go forward in the night before.
  it.each([
    [1, 'D', 'BEFORE', '28 10:00'],
    [24, 'H', 'BEFORE', '28 09:00'],
    ['90', 'M', 'AFTER', '29 11:30'],
    [1, 'W', 'BEFORE', '29 10:00'],
    [1, 'H', 'AROUND', '29 10:00'],
    ['soon', 'H', 'BEFORE', '29 10:00'],
  ])('moves 29 March, 10:00 by %s %s %s to %s', (period, unit, direction, moved) => {
    expect(getRefDateTime(period, unit, direction, '2026-03-29 10:00', 'Europe/London').format('DD HH:mm')).toBe(moved);
  });
});

describe('isCheckedIn', () => {
  it.each([
    ['FINISH', 'VIDEO', 'CHECKEDIN'],
    ['CANCEL', 'VIDEO', 'CANCELLED'],
    ['STARTED', 'VIDEO', 'PAUSE'],
    ['WAITING', 'VIDEO', 'PAUSE'],
    ['true', 'VIDEO', 'YETTOCHECKIN'],
    ['true', 'HOSPITAL', 'CHECKEDIN'],
    ['FINISH', 'HOSPITAL', 'YETTOCHECKIN'],
  ])('reads %s of a %s appointment as %s', (status, type, state) => {
    expect(isCheckedIn(status, type)).toBe(state);
  });
});
