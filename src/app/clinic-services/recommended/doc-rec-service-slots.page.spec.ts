import { TestBed } from '@angular/core/testing';

import { draw, signInFamily } from '../../../testing/family';
import { beginOrder, sampleOrder, slotAt } from '../../../testing/recommended-order';
import { server } from '../../../testing/server';
import { UNFRIENDLY } from '../../../testing/unfriendly';
import { TimeZones } from '../../core/settings/time-zones';
import { RecommendedFlowStore } from '../data/recommended-flow.store';
import { DocRecServiceSlotsPage } from './doc-rec-service-slots.page';

const TIMES = 'schedules/getavailability';
const TODAY = '2031-03-03';

function open() {
  // Ten past nine in Riyadh, and still yesterday in New York.
  vi.useFakeTimers({ now: Date.UTC(2031, 2, 3, 6, 10), toFake: ['Date'] });
  const { navigation } = signInFamily();
  TestBed.inject(TimeZones).setDefaultTimezone('Asia/Riyadh');
  const order = beginOrder(
    sampleOrder({ changeRecommendSlot: 'LB', recommendedSlots: { RD: slotAt('10:00', '10:30') } }),
  );
  const page = draw(DocRecServiceSlotsPage);
  const answer = (ranges: string, date = TODAY) =>
    server.answer(TIMES, {
      slots: { [date]: { OTHER: '', SVLAB: '09:00' } },
      actualSlots: { [date]: { OTHER: '07:00-12:00', SVLAB: ranges } },
    });
  return { ...page, order, navigation, answer, starts: () => page.texts('app-unit-tiles button') };
}

it('offers the starts after which there is time enough, by the clinic’s clock', async () => {
  const page = open();
  expect(await page.answer('09:00-09:15,09:15-09:30,09:30-09:45,09:45-10:00,10:20-10:35')).toMatchObject({
    dates: ['03', '04', '05', '06', '07', '08', '09'].map((day) => `2031-03-${day}`),
    type: 'ADDITIONALSERVICE',
    directiveCode: 'LB',
    clinicCode: 'SVLAB',
    practitionerId: 'SVLAB-R',
  });
  expect(await page.starts()).toEqual(['09:15\u00a0AM', '09:30\u00a0AM']);
});

it('takes the time, marks that it overlaps another, and asks for it to be held', async () => {
  const page = open();
  await page.answer('09:45-10:00,10:00-10:15,10:15-10:30');
  await page.doubleTap('app-unit-tiles button');
  expect(page.order.recommendedSlots).toMatchObject({
    LB: { start: '09:45', end: '10:15', date: TODAY, slotCount: 2, serviceDuration: 30, conflict: true },
    RD: { conflict: true },
  });
  expect(page.order.slotBlockForService).toMatchObject([
    { directiveCode: 'LB', appointmentTime: '09:45', noOfSlots: 2 },
    { directiveCode: 'RD' },
  ]);
  expect(TestBed.inject(RecommendedFlowStore).getDoctorRecommendedServices('isRecommended')).toBe(false);
  expect(page.navigation.navigateBack).toHaveBeenCalledWith('/doc-rec-service-review');
});

it('goes from week to week, and back no further than today', async () => {
  const page = open();
  await page.answer('');
  const tap = async (name: string) => (await page.all(`[aria-label="${name}"]`)).at(0)?.click();
  await tap('Earlier dates');
  await tap('Later dates');
  expect(await page.answer('09:00-09:30', '2031-03-10')).toMatchObject({ dates: { 0: '2031-03-10', length: 7 } });
  expect(await page.starts()).toEqual(['09:00\u00a0AM']);
  await tap('Earlier dates');
  expect(await page.answer('')).toMatchObject({ dates: { 0: TODAY } });
});

it.each(UNFRIENDLY)('says after $name that the times could not be loaded', async ({ give }) => {
  const page = open();
  await give(TIMES);
  expect(await page.texts('app-load-state [role=alert] ion-button')).toEqual(['Try again']);
});
