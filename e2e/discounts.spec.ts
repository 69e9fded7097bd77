import type { Page } from '@playwright/test';

import { holdSlot } from '../sandbox/rules/schedule.ts';
import { reachConfirmation } from './booking-steps.ts';
import { expect, expectAccessible, reloadApp, test } from './fixtures.ts';
import { AppointmentCard } from './pages/appointment-card.ts';
import { AppointmentDetail } from './pages/appointment-detail.ts';
import { AppointmentList } from './pages/appointment-list.ts';
import { BookingResult, SlotUnavailable } from './pages/booking-result.ts';
import { CalendarQuestion } from './pages/calendar-question.ts';
import { ConfirmationPage } from './pages/confirmation.ts';
import { DiscountInputs } from './pages/discounts.ts';
import { HostedPaymentPage } from './pages/hosted-payment.ts';
import { doctorName } from './pages/names.ts';
import { PatientChooser } from './pages/patient-chooser.ts';
import { expectTotalInFoot } from './pages/pay-foot.ts';
import { comingDay, SlotsPage } from './pages/slots.ts';
import { openHome } from './saved-login.ts';
import { enlargeText, expectFits, label } from './screen.ts';

const SPENT = { isPromoCodeAppliedYn: 'Y', appliedPromoCodes: [{ promoCode: 'DAWN20' }] };

const eventsOf = (page: Page) => page.evaluate<{ title: string; start: number }[]>('browserDevice.calendar');

test('a doctor is seen again for less; another visit is paid for less, moved and cancelled, as the calendar tells', async ({
  page,
  sandbox,
}) => {
  const home = await openHome(page);
  await page.evaluate('browserDevice.calendar = []');
  const starts = async (appointmentId: string) =>
    (await eventsOf(page))
      .filter(({ title }) => title.includes(appointmentId))
      .map(({ start }) => new Date(start).toISOString());

  await home.seen.filter({ hasText: doctorName('D5') }).click();
  const slots = new SlotsPage(page);
  const slot = await slots.chooseSlot();
  const confirmation = new ConfirmationPage(page);
  const discounts = new DiscountInputs(page);
  await discounts.enter('DUSK20');
  await expect(discounts.refused).toBeVisible();
  await expect(confirmation.total).toHaveText('SAR 207.00');
  await expectTotalInFoot(page, '207.00');
  await expectAccessible(page);
  await discounts.enter('dawn20');
  await expect(discounts.applied).toBeVisible();
  await expect(discounts.remove).toBeFocused();
  await expect(confirmation.root.locator('dd')).toHaveText(['SAR 180.00', '− SAR 20.00', 'SAR 24.00', 'SAR 184.00']);
  await expectTotalInFoot(page, '184.00');
  await expectAccessible(page);
  await enlargeText(page);
  await expectFits(page);
  await confirmation.payNow.click();
  await new HostedPaymentPage(page).pay();

  const result = new BookingResult(page);
  const question = new CalendarQuestion(page);
  await expect(question.add).toBeVisible();
  await expect(result.booked).toBeVisible();
  await expectAccessible(page);
  await question.add.click();
  await expect(page.getByText(label('addedToCalendar'))).toBeVisible();
  const [{ request }] = sandbox.bodies('/startTransaction');
  expect(sandbox.bodies('/startTransaction')).toMatchObject([{ amount: 184, request: SPENT }]);
  expect(request).toMatchObject({ resourceId: 'D5', facilityId: '10', uhid: 'PG-118203' });
  const { appointmentId } = sandbox.state.appointments.find((booked) => booked.appointmentDateTime === slot)!;
  // The clinic's clock is three hours ahead of the phone's.
  expect(await starts(appointmentId)).toEqual([`${comingDay()}T07:00:00.000Z`]);

  const kept = await eventsOf(page);
  await page.addInitScript((calendar) => Object.assign(globalThis, { browserDevice: { calendar } }), kept);
  await reloadApp(page);
  await home.expectLoaded();
  // The other appointments are added without a question, and none twice.
  await expect.poll(() => starts('A1001')).toHaveLength(1);
  expect(await starts(appointmentId)).toHaveLength(1);

  await home.openAppointments();
  const list = new AppointmentList(page);
  await list.expectLoaded();
  const card = new AppointmentCard(page, 'A1001');
  await card.open();
  await discounts.enter('DAWN20');
  const detail = new AppointmentDetail(page);
  await expect(detail.root.locator('dd').last()).toHaveText('SAR 92.00');
  await expectTotalInFoot(page, '92.00');
  await expectAccessible(page);
  await detail.choose('pay');
  await new HostedPaymentPage(page).pay();
  await list.expectLoaded();
  await expect(detail.root).toHaveCount(0);
  expect(sandbox.bodies('/startTransaction').at(-1)).toMatchObject({ amount: '92.00', request: SPENT });
  await expect(card.root).toContainText('Paid');

  await card.open();
  await detail.choose('reschedule');
  await slots.chooseSlot('11:30');
  await confirmation.reschedule.click();
  await expect(result.rescheduled).toBeVisible();
  await expect.poll(() => starts('A1001')).toEqual([`${comingDay()}T08:30:00.000Z`]);
  await expect(question.root).toHaveCount(0);
  await result.viewAppointment.click();
  await detail.cancel();
  await expect.poll(() => starts('A1001')).toEqual([]);
});

test('a code holds for another time, also in place of one that was taken, or the patient reads that it does not', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/409/);
  const confirmation = new ConfirmationPage(page);
  const discounts = new DiscountInputs(page);
  const slots = new SlotsPage(page);
  const patients = new PatientChooser(page);
  await reachConfirmation(page);
  await discounts.enter('DAWN20');
  await expect(confirmation.total).toHaveText('SAR 92.00');
  await confirmation.back();
  await slots.chooseSlot('11:30');
  await patients.choose();
  await expect(discounts.applied).toBeVisible();
  await expect(confirmation.total).toHaveText('SAR 92.00');

  const dateTime = `${comingDay()} 11:30`;
  holdSlot(sandbox.state, { facilityId: '10', resourceId: 'D1', clinicCode: 'CL1', dateTime });
  await confirmation.payLater.click();
  await new SlotUnavailable(page).chooseAnother.click();
  await slots.time('10:00').click();
  await expect(discounts.applied).toBeVisible();
  await expect(confirmation.total).toHaveText('SAR 92.00');

  await confirmation.back();
  sandbox.fail({ path: '/applyPromoCode', status: 200, body: { STATUS: 'FAILURE' } });
  await slots.time('10:30').click();
  await expect(discounts.refused).toBeVisible();
  await expect(confirmation.total).toHaveText('SAR 115.00');

  await enlargeText(page);
  await discounts.enter('DUSK20');
  await expect(discounts.refused).toBeInViewport({ ratio: 0.9 });
});

test("a code stays with its patient, and with a payment whose outcome isn't known", async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/transactionDetail/);
  const confirmation = new ConfirmationPage(page);
  const discounts = new DiscountInputs(page);
  await reachConfirmation(page);
  await discounts.enter('DAWN20');
  await expect(confirmation.total).toHaveText('SAR 92.00');
  await confirmation.switchTo('Yousef');
  await expect(confirmation.total).toHaveText('SAR 115.00');
  await discounts.promoRow.click();
  await expect(discounts.promoCode).toHaveValue('');

  await discounts.enter('DAWN20');
  await expect(confirmation.total).toHaveText('SAR 92.00');
  sandbox.fail({ path: 'transactionDetail', noAnswer: true });
  await confirmation.payNow.click();
  await new HostedPaymentPage(page).pay();
  await expect(confirmation.checkPayment).toBeVisible();
  await expect(discounts.remove).toBeDisabled();
  await confirmation.checkPayment.click();
  await expect(new BookingResult(page).booked).toBeVisible();
});
