import type { Page } from '@playwright/test';

import { reachConfirmation } from './booking-steps.ts';
import { expect, expectAccessible, reloadApp, test } from './fixtures.ts';
import { AppointmentCard } from './pages/appointment-card.ts';
import { AppointmentDetail } from './pages/appointment-detail.ts';
import { BookingResult } from './pages/booking-result.ts';
import { CalendarQuestion } from './pages/calendar-question.ts';
import { ConfirmationPage } from './pages/confirmation.ts';
import { HomePage } from './pages/home.ts';
import { comingDay, SlotsPage } from './pages/slots.ts';
import { label } from './screen.ts';

interface Event {
  title: string;
  start: number;
}

const calendarOf = (page: Page) => page.evaluate<Event[]>('browserDevice.calendar');

test('an appointment is in the calendar from its booking to its cancellation, and never twice', async ({
  page,
  sandbox,
}) => {
  const slot = await reachConfirmation(page);
  await page.evaluate('browserDevice.calendar = []');
  const confirmation = new ConfirmationPage(page);
  const result = new BookingResult(page);
  const question = new CalendarQuestion(page);
  await confirmation.payLater.click();
  await expect(question.add).toBeVisible();
  await expect(result.booked).toBeVisible();
  await expectAccessible(page);
  await question.add.click();
  await expect(page.getByText(label('addedToCalendar'))).toBeVisible();

  const { appointmentId } = sandbox.state.appointments.find((booked) => booked.appointmentDateTime === slot)!;
  const starts = async () =>
    (await calendarOf(page))
      .filter(({ title }) => title.includes(appointmentId))
      .map(({ start }) => new Date(start).toISOString());
  // The clinic's clock is three hours ahead of the phone's.
  expect(await starts()).toEqual([`${comingDay()}T07:00:00.000Z`]);

  await result.viewAppointment.click();
  const detail = new AppointmentDetail(page);
  await detail.choose('reschedule');
  await new SlotsPage(page).chooseSlot('11:30');
  await confirmation.reschedule.click();
  await expect(result.rescheduled).toBeVisible();
  await expect.poll(starts).toEqual([`${comingDay()}T08:30:00.000Z`]);
  await expect(question.root).toHaveCount(0);

  const kept = await calendarOf(page);
  await page.addInitScript((calendar) => Object.assign(globalThis, { browserDevice: { calendar } }), kept);
  await reloadApp(page);
  const home = new HomePage(page);
  await home.expectLoaded();
  // The other appointments are added without a question.
  await expect.poll(async () => (await calendarOf(page)).length).toBeGreaterThan(1);
  expect(await starts()).toEqual([`${comingDay()}T08:30:00.000Z`]);

  await home.openAppointments();
  await new AppointmentCard(page, appointmentId).open();
  await detail.cancel();
  await expect.poll(starts).toEqual([]);
});
