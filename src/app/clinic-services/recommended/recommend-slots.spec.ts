import { recommendSlots } from './recommend-slots';

const TODAY = '2031-03-03';
const TOMORROW = '2031-03-04';
const DAYS = { dates: [TODAY, TOMORROW], now: `${TODAY} 08:00` };
const calendar = (code: string, needed: number, today: string, tomorrow = '') => {
  const clinicCode = `CLINIC-${code}`;
  return {
    code,
    clinicCode,
    needed,
    actualSlots: { [TODAY]: { [clinicCode]: today }, [TOMORROW]: { [clinicCode]: tomorrow } },
  };
};
const QUARTERS = '09:00-09:15,09:15-09:30,09:30-09:45,09:45-10:00';

const times = (...directives: ReturnType<typeof calendar>[]) =>
  Object.entries(recommendSlots(directives, DAYS)).map(
    ([code, { date, start, end, slotCount }]) => `${code} ${date} ${start}-${end} ${slotCount}`,
  );

it.each([
  ['ranges with a gap between them', [calendar('A', 30, '09:00-09:15,10:00-10:30')], [`A ${TODAY} 10:00-10:30 1`]],
  [
    'two directives, each on its own calendar',
    [calendar('A', 30, QUARTERS), calendar('B', 30, QUARTERS)],
    [`A ${TODAY} 09:00-09:30 2`, `B ${TODAY} 09:30-10:00 2`],
  ],
  ['a time that has passed', [calendar('A', 15, '07:45-08:00', '07:45-08:00')], [`A ${TOMORROW} 07:45-08:00 1`]],
  ['too little time on both days', [calendar('A', 45, '09:00-09:30', '09:00-09:30')], []],
])('%s', (_which, directives, expected) => {
  expect(times(...directives)).toEqual(expected);
});
