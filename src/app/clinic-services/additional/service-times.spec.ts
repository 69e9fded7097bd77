import { TestBed } from '@angular/core/testing';

import { server } from '../../../testing/server';
import { signedIn } from '../../../testing/signed-in';
import { TimeZones } from '../../core/settings/time-zones';
import type { ServiceOrder } from './service-order';
import { ServiceTimes } from './service-times';

const ORDER: ServiceOrder = {
  selectedDirective: { directiveCode: 'RD' },
  selectedFacility: { facilityId: '10' },
  selectedPatient: { uhid: 'U1', personid: 'P1', personname: 'Nora' },
  cartItems: [{ code: 'A', serviceTime: 30 }],
  calendar: { clinicCode: 'CX', resourceId: 'RX', resourceType: 'E' },
};
const RANGES = '01:00-01:15,01:15-01:30,01:30-01:45,01:45-02:00,14:00-14:15';

it('offers what is left of the clinic’s day, wherever the patient is', async () => {
  // In the night of the 14th in Riyadh; on the device it is still the 13th.
  vi.useFakeTimers({ now: Date.parse('2031-04-13T22:20:00Z'), toFake: ['Date'] });
  signedIn([], [ServiceTimes]);
  TestBed.inject(TimeZones).setDefaultTimezone('Asia/Riyadh');
  const times = TestBed.inject(ServiceTimes);
  times.begin(ORDER);
  const days = { '2031-04-14': { CX: RANGES }, '2031-04-15': { CX: '14:00-14:15' }, '2031-04-16': { OTHER: RANGES } };
  const query = await server.answer('/schedules/getavailability', { actualSlots: days });
  expect(query).toMatchObject({ practitionerId: 'RX', clinicCode: 'CX', resourceType: 'E', facilityId: '10' });

  expect(times.selectedDate()).toBe('2031-04-14');
  expect(times.freeDates()).toEqual(['2031-04-14']);
  expect(times.starts().map(({ start }) => start)).toEqual(['01:30']);
  const [last] = times.starts();
  expect(times.selectTime(last)).toMatchObject({ date: '2031-04-14', startTime: '01:30', endTime: '02:00' });

  // The page has stood open since: the times are asked for anew.
  vi.setSystemTime(Date.parse('2031-04-13T22:31:00Z'));
  expect(times.selectTime(last)).toBeUndefined();
  await server.answer('/schedules/getavailability', { actualSlots: days });
  expect(times.starts()).toEqual([]);
});
