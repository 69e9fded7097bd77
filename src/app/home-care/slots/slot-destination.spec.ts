import type { HomeCareResources } from '../data/home-care.types';
import type { ServiceSlotChoice } from '../../visits/times/service-time.types';
import { isDayOfSeries, slotDestination } from './slot-destination';
import { visitLength } from './visit-length';

type Flow = Partial<HomeCareResources>;

const UNIT = { start: '09:00', end: '09:30', duration: 30, selectable: true };
const CHOICE: ServiceSlotChoice = {
  date: '2026-05-06',
  time: '09:00',
  startTime: '09:00',
  endTime: '09:30',
  duration: 30,
  choosenSlots: [UNIT],
};
const PICKED = { isNoSlot: false, planDate: '2026-05-06', startTime: '09:00', endTime: '09:30', noOfSlots: 1 };
const FIRST = { planDate: '2026-05-01', startTime: '08:00', endTime: '08:30', noOfSlots: 1, teamId: 'T1' };
const WITHOUT_TIME = { planDate: '2026-05-08', isNoSlot: true };
const ADDED = { ...PICKED, planDate: '2026-05-03', choosenSlots: [UNIT] };
const series: Flow = { recurringDetails: {}, recurringAppointments: [FIRST, WITHOUT_TIME] };

describe('A chosen time', () => {
  it.each<[string, Flow, string, Flow]>([
    ['of an order', { returnType: 'HCINFO' }, '/home-care-service-summary', { selectedSlot: CHOICE }],
    ['of a task', { returnType: 'TASKINFO' }, '/home-care-task-info', { selectedSlot: CHOICE }],
    [
      'of a visit that moves, in a series too',
      { ...series, returnType: 'RESCHEDULE', selectedRecurringIndex: 0 },
      '/home-care-task-info',
      { selectedSlot: CHOICE },
    ],
    [
      'of the page with sample data',
      { hhcConsulationFlow: true },
      '/home-care-appointment-details',
      { selectedSlot: CHOICE },
    ],
    [
      'of one visit of a series',
      { ...series, selectedRecurringIndex: 0 },
      '/home-care-service-summary',
      { recurringAppointments: [{ ...FIRST, ...PICKED }, WITHOUT_TIME] },
    ],
    [
      'of a further visit',
      { recurringDetails: { isBookMore: true }, recurringAppointments: [], returnType: 'TASKINFO' },
      '/home-care-task-info',
      { recurringAppointments: [{ ...PICKED, choosenSlots: [UNIT] }] },
    ],
    [
      'of a further visit, picked a second time',
      { recurringDetails: { isBookMore: true }, recurringAppointments: [ADDED], selectedRecurringIndex: undefined },
      '/home-care-service-summary',
      { recurringAppointments: [{ ...PICKED, choosenSlots: [UNIT] }] },
    ],
  ])('%s', (_, flow, page, change) => {
    expect(slotDestination(flow, CHOICE)).toEqual({ page, change });
  });

  it.each<[string, Flow, string, boolean]>([
    ['no series', {}, '2026-05-01', false],
    ['another visit', { ...series, selectedRecurringIndex: 1 }, '2026-05-01', true],
    ['the visit itself', { ...series, selectedRecurringIndex: 0 }, '2026-05-01', false],
    ['another appointment, moving', { ...series, returnType: 'RESCHEDULE' }, '2026-05-08', true],
    ['its own day, moving', { ...series, returnType: 'RESCHEDULE' }, '2026-05-01', false],
  ])('a day with %s', (_, flow, date, isHeld) => {
    expect(isDayOfSeries(flow, date, '2026-05-01 08:00')).toBe(isHeld);
  });
});

describe('The length of a visit', () => {
  it.each([
    ['minutes, hours and no time', [{ serviceTime: '20' }, { serviceTime: 1, servicetimehm: 'H' }, {}], undefined, 80],
    ['the longest visit where no services are named', [], 60, 60],
    ['no more than the longest visit', [{ serviceTime: 120 }], '90', 90],
    [
      'without what was taken out',
      [
        { serviceTime: 30, added: false },
        { serviceTime: 15, added: true },
      ],
      60,
      15,
    ],
  ])('%s', (_, services, serviceDuration, minutes) => {
    const list = services.map((service) => ({ code: 'S', ...service }));
    expect(visitLength(list, { serviceDuration })).toBe(minutes);
  });
});
