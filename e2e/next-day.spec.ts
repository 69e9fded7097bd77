import type { Page } from '@playwright/test';

import { MINUTE } from '../sandbox/clock.ts';
import { reachConfirmation } from './booking-steps.ts';
import { expect, passTime, test } from './fixtures.ts';
import { addTooLateToCancel } from './more-appointments.ts';
import { AppointmentList } from './pages/appointment-list.ts';
import { BookingResult, SlotUnavailable } from './pages/booking-result.ts';
import { ClinicChooser } from './pages/clinic-chooser.ts';
import { ConfirmationPage } from './pages/confirmation.ts';
import { HostedPaymentPage } from './pages/hosted-payment.ts';
import { PatientChooser } from './pages/patient-chooser.ts';
import { SlotsPage } from './pages/slots.ts';
import { openHome } from './saved-login.ts';

// Ten to midnight, where the patient is too.
test.use({ now: '2027-05-11T20:50:00Z', timezoneId: 'Asia/Riyadh' });

/** The app has lain in the background, for nine hours unless told. */
async function comeBackInTheMorning(page: Page, hours = 9): Promise<void> {
  await passTime(page, hours * 60 * MINUTE);
  await page.evaluate("document.dispatchEvent(new Event('visibilitychange'))");
}

test('in the morning the night’s visit is over, and tomorrow has become today', async ({ page, sandbox }) => {
  addTooLateToCancel(sandbox);
  await page.clock.install();
  const home = await openHome(page);
  await home.openAppointments();
  const list = new AppointmentList(page);
  await expect(list.headers.first()).toHaveText('Tomorrow');
  await expect(list.cards.filter({ hasText: '12:25 AM' })).toHaveCount(1);
  await comeBackInTheMorning(page);
  await expect(list.headers.first()).toHaveText('Today');
  await expect(list.cards.filter({ hasText: '12:25 AM' })).toHaveCount(0);
  await list.back();
  await home.expectLoaded();
  await expect(home.cards.filter({ hasText: '12:25 AM' })).toHaveCount(0);
});

test('times looked at in the evening are those of the new day in the morning', async ({ page, sandbox }) => {
  await page.clock.install();
  const home = await openHome(page);
  await home.bookClinicVisit();
  await new ClinicChooser(page).chooseForClinicVisit('10', 'D1');
  const slots = new SlotsPage(page);
  await slots.expectLoaded();
  await expect(slots.day('2027-05-11')).toHaveAttribute('aria-pressed', 'true');
  await comeBackInTheMorning(page);
  await expect(slots.day('2027-05-12')).toHaveAttribute('aria-pressed', 'true');
  await slots.time('11:00').click();
  await new PatientChooser(page).choose('Nora');
  await new ConfirmationPage(page).payLater.click();
  await expect(new BookingResult(page).booked).toBeVisible();
  expect(sandbox.bodies('/appointments/confirm')).toMatchObject([{ date: '2027-05-12', time: '11:00' }]);
});

test('back from the last page in the morning, no time is offered that has passed', async ({ page }) => {
  await page.clock.install();
  await reachConfirmation(page, { date: '2027-05-12', time: '11:30' });
  await comeBackInTheMorning(page, 11);
  await new ConfirmationPage(page).back();
  const slots = new SlotsPage(page);
  await expect(slots.times.first()).toContainText('11:00');
  await expect(slots.time('11:30')).toHaveAttribute('aria-pressed', 'true');
});

test('a last page left open over night books no time that has passed', async ({ page, sandbox }) => {
  await page.clock.install();
  const home = await openHome(page);
  await home.bookClinicVisit();
  await new ClinicChooser(page).chooseForClinicVisit('10', 'D1');
  const slots = new SlotsPage(page);
  await slots.chooseSlot('10:00', '2027-05-12');
  await new PatientChooser(page).choose('Nora');
  const confirmation = new ConfirmationPage(page);
  await expect(confirmation.payNow).toBeVisible();

  await comeBackInTheMorning(page, 11);
  const taken = new SlotUnavailable(page);
  await confirmation.payNow.click();
  await taken.close.click();
  await confirmation.payLater.click();
  await taken.chooseAnother.click();
  await slots.expectLoaded();
  await expect(slots.time('10:00')).toHaveCount(0);
  await slots.time('11:30').click();
  await confirmation.payLater.click();
  await expect(new BookingResult(page).booked).toBeVisible();
  expect(sandbox.bodies('/appointments/confirm')).toMatchObject([{ date: '2027-05-12', time: '11:30' }]);
  expect(sandbox.bodies('/startTransaction')).toEqual([]);
});

test('a bank’s page left open over night takes nothing for a time that has passed', async ({ page, sandbox }) => {
  await page.clock.install();
  await reachConfirmation(page, { date: '2027-05-12', time: '10:00' });
  const before = sandbox.state.appointments.length;
  await new ConfirmationPage(page).payNow.click();
  const bank = new HostedPaymentPage(page);
  await bank.ready();
  await comeBackInTheMorning(page, 14);
  await bank.payInVain();
  const result = new BookingResult(page);
  await expect(result.notPaid).toBeVisible();
  await result.retry.click();
  await new SlotUnavailable(page).chooseAnother.click();
  await new SlotsPage(page).expectLoaded();
  expect(sandbox.bodies('/startTransaction')).toHaveLength(1);
  expect(sandbox.state.appointments).toHaveLength(before);
});
