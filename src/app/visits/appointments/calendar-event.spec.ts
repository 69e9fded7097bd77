import type { Zone } from '../../core/master/master.types';
import { chooseCalendar, eventDates, fillText, startOf, syncSteps, type StoredCalendarEvent } from './calendar-event';

it.each([
  [{ appointmentDateTime: '2031-04-14 10:45', date: '2031-01-01', time: '09:00' }, '2031-04-14 10:45'],
  [{ apptdate: '2031-04-14', appttime: '10:45', date: '2031-01-01', time: '09:00' }, '2031-04-14 10:45'],
  [{ apptdate: '2031-04-14', date: '2031-04-15', time: '09:00' }, '2031-04-15 09:00'],
  [{ date: '2031-04-15' }, undefined],
  [{ appointmentDateTime: '2031-04-15' }, undefined],
  [{ appointmentDateTime: '2031-04-15', date: '2031-04-15', time: '09:00' }, '2031-04-15 09:00'],
])('reads the start of %j', (appointment, start) => expect(startOf(appointment)).toBe(start));

it("starts with the clinic's clock, wherever the device is, and ends past midnight where it must", () => {
  const { date, endDate } = eventDates('2031-04-14 23:50', 'Asia/Riyadh' as Zone);
  expect([date, endDate].map((time) => new Date(time).toISOString())).toEqual([
    '2031-04-14T20:50:00.000Z',
    '2031-04-14T21:05:00.000Z',
  ]);
});

it('fills a placeholder wherever and however it is written, and leaves an unknown one', () => {
  expect(fillText('%APPT_REFNO%, %appt_refno% %other%', { appt_refno: 'A$&1' })).toBe('A$&1, A$&1 %other%');
});

it.each([
  [
    'iOS',
    true,
    [
      { id: 'x', name: 'Work' },
      { id: 'y', name: 'Home' },
    ],
    'y',
  ],
  ['iOS', true, [{ id: 'x', name: 'Work' }], 'x'],
  [
    'Android',
    false,
    [
      { id: '3', name: 'Work' },
      { id: '1', name: 'Mine' },
    ],
    '1',
  ],
  ['Android', false, [{ id: '10', name: 'Work' }, { id: '9', name: 'Mine' }, { id: '1' }], '9'],
  ['Android', false, [{ id: '4' }], '4'],
  ['Android', false, [], undefined],
])('on %s (%s) chooses among %j', (_system, isIOS, calendars, id) => {
  expect(chooseCalendar(calendars, isIOS)?.id).toBe(id);
});

it('tells what is stale, moved and new, with ids as texts or numbers', () => {
  const events = [
    { apptId: '1', startDate: '2031-04-14 10:00' },
    { apptId: '2', startDate: '2031-04-14 11:00' },
    { apptId: '3', startDate: '2031-04-14 12:00' },
  ] as StoredCalendarEvent[];
  const [same, moved, added] = [
    { appointmentId: 1, appointmentDateTime: '2031-04-14 10:00' },
    { appointmentId: '2', appointmentDateTime: '2031-04-15 11:00' },
    { appointmentId: '4', appointmentDateTime: '2031-04-14 10:00' },
  ];
  expect(syncSteps(events, [same, moved, added])).toEqual({
    stale: [events[2]],
    moved: [{ event: events[1], appointment: moved }],
    added: [added],
  });
});
