import { daysInMonth } from './slot-calendar';

it.each([
  ['this month from today', '2026-04', undefined, [20, 21, 22, 23, 24, 25, 26, 27, 28, 29, 30]],
  ['working days only', '2026-04', { mon: 'true', tue: 'false', wed: 'true' }, [20, 22, 27, 29]],
  ['the same month of the next year, whole', '2027-04', { thu: 'true' }, [1, 8, 15, 22, 29]],
  ['a doctor without a working day', '2026-05', {}, []],
])('lists %s', (_, month, weekdays, days) => {
  expect(daysInMonth(month, '2026-04-20', weekdays)).toEqual(
    days.map((day) => `${month}-${String(day).padStart(2, '0')}`),
  );
});
