import type { TimesByClinic } from '../appointments/booking.types';
import { type FacilitySlots, checkSlotPeriod, findSlotId, hasSlot, parseDutyHours, parseSlots } from './slot-parsing';

const FIRST = '2026-07-01';
const SECOND = '2026-07-02';
const inRiyadh = (time: string) => Date.parse(`${time}:00+03:00`);
const MORNING = inRiyadh(`${FIRST}T06:00`);

function reply(slots: TimesByClinic, more: Partial<FacilitySlots> = {}): FacilitySlots {
  return { facility: '10', zone: 'Asia/Riyadh', leadHours: 0, slots, forceBookingSlots: {}, ...more };
}

describe('parseSlots', () => {
  it.each([
    ['the lead time ends exactly at a slot', `${FIRST}T10:00`, 2, FIRST, '11:59,12:00', ['12:00']],
    ['what is past in the facility is still to come in UTC', `${FIRST}T10:00`, 0, FIRST, '08:00,10:30', ['10:30']],
    ['the lead time counts today only', `${FIRST}T23:30`, 2, SECOND, '00:30', ['00:30']],
    ['today is the facility’s, though UTC is a day behind', `${SECOND}T01:00`, 2, SECOND, '02:00,03:00', ['03:00']],
    ['a past date', `${SECOND}T01:00`, 0, FIRST, '23:30', []],
    ['times that can’t be read', `${FIRST}T06:00`, 0, FIRST, 'noon,,25:00,09:00x,09:30', ['09:30']],
    ['times with a blank between them', `${FIRST}T06:00`, 0, FIRST, '09:00, 09:30', ['09:00', '09:30']],
  ])('%s', (_, now, leadHours, date, times, left) => {
    const list = parseSlots([date], [reply({ [date]: { CL1: times } }, { leadHours })], inRiyadh(now));

    expect(list.slots[date]?.combined.map(({ time }) => time)).toEqual(left);
    expect(hasSlot(list, date)).toBe(left.length > 0);
  });

  it('merges clinics and facilities in the order of the day, each on its own clock', () => {
    const replies = [
      reply({ [FIRST]: { CL2: '16:00,09:00', CL1: '08:00' } }, { forceBookingSlots: { [FIRST]: { CL1: '13:00' } } }),
      reply({}, { facility: '20' }),
      reply({ [FIRST]: { CL1: '08:00,09:00' } }, { facility: '30', zone: 'Asia/Kolkata' }),
    ];
    const day = parseSlots([FIRST], replies, MORNING).slots[FIRST];

    expect(day?.combined.map(({ time, facility, clinic, type }) => [time, facility, clinic, type].join())).toEqual([
      '08:00,10,CL1,N',
      '09:00,10,CL2,N',
      '09:00,30,CL1,N',
      '16:00,10,CL2,N',
    ]);
    expect(day?.combinedFb).toEqual([{ time: '13:00', date: FIRST, facility: '10', clinic: 'CL1', type: 'F' }]);
  });

  it('knows only the dates that were asked for and answered', () => {
    expect(parseSlots([FIRST], [reply({ [SECOND]: { CL1: '09:00' } })], MORNING)).toEqual({
      dates: [FIRST],
      slots: {},
    });
  });

  it('empties the month when a reply holds times that are no text, not when it leaves one kind out', () => {
    const slotsWith = (more: Partial<FacilitySlots>) =>
      parseSlots([FIRST, SECOND], [reply({ [FIRST]: { CL1: '09:00' } }), reply({}, more)], MORNING).slots;

    expect(slotsWith({ slots: { [SECOND]: { CL1: ['09:00'] as unknown as string } } })).toEqual({});
    for (const forceBookingSlots of [undefined, '' as unknown as undefined]) {
      expect(Object.keys(slotsWith({ forceBookingSlots }))).toEqual([FIRST]);
    }
  });
});

it.each([
  ['11:59', 'MORNING'],
  ['12:00', 'NOON'],
  ['15:29', 'NOON'],
  ['15:30', 'EVENING'],
  ['17:59', 'EVENING'],
  ['18:00', 'NIGHT'],
  ['', undefined],
])('the period of %s is %s', (time, period) => {
  expect(checkSlotPeriod(FIRST, time)).toBe(period);
});

it.each([
  ['CL1', '10:00', 'B2'],
  ['CL1', '10:30', undefined],
  ['CL2', '10:00', undefined],
])('the identifier of %s at %s is %s', (clinic, time, id) => {
  const ids = { [FIRST]: { CL1: '09:30#A1,10:00#B2' } };

  expect(findSlotId(ids, { facility: '10', date: FIRST, clinic, time })).toBe(id);
});

it('writes duty hours on the twelve-hour clock', () => {
  expect(parseDutyHours({ [FIRST]: '08:00-13:00' })).toEqual({ [FIRST]: ['08:00 AM', '01:00 PM'] });
});
