import { reachConfirmation } from './booking-steps.ts';
import { expect, expectAccessible, test } from './fixtures.ts';
import { AppointmentCard } from './pages/appointment-card.ts';
import { AppointmentDetail } from './pages/appointment-detail.ts';
import { AppointmentList } from './pages/appointment-list.ts';
import { BookingResult } from './pages/booking-result.ts';
import { ConfirmationPage } from './pages/confirmation.ts';
import { DiscountInputs } from './pages/discounts.ts';
import { HostedPaymentPage } from './pages/hosted-payment.ts';
import { openHome } from './saved-login.ts';
import { enlargeText, expectFits } from './screen.ts';

const SPENT = { isPromoCodeAppliedYn: 'Y', appliedPromoCodes: [{ promoCode: 'DAWN20' }] };

test('a wrong code leaves the price, the right one is paid less', async ({ page, sandbox }) => {
  const confirmation = new ConfirmationPage(page);
  const discounts = new DiscountInputs(page);
  await reachConfirmation(page, { doctor: 'D5' });
  await discounts.enter('DUSK20');
  await expect(discounts.refused).toBeVisible();
  await expect(confirmation.total).toHaveText('SAR 207.00');
  await expectAccessible(page);

  await discounts.enter('dawn20');
  await expect(discounts.applied).toBeVisible();
  await expect(confirmation.root.locator('dd')).toHaveText(['SAR 180.00', 'SAR 20.00', 'SAR 24.00', 'SAR 184.00']);
  await expectAccessible(page);
  await enlargeText(page);
  await expectFits(page);

  await confirmation.payNow.click();
  await new HostedPaymentPage(page).pay();
  await expect(new BookingResult(page).booked).toBeVisible();
  expect(sandbox.bodies('/startTransaction')).toMatchObject([{ amount: 184, request: SPENT }]);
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

test('an unpaid appointment is paid less with a code, and listed as paid', async ({ page, sandbox }) => {
  const home = await openHome(page);
  await home.openAppointments();
  const list = new AppointmentList(page);
  await list.expectLoaded();
  const card = new AppointmentCard(page, 'A1001');
  await card.open();
  await new DiscountInputs(page).enter('DAWN20');
  const detail = new AppointmentDetail(page);
  await expect(detail.root.locator('dd').last()).toHaveText('SAR 92.00');
  await expectAccessible(page);
  await detail.choose('pay');
  await new HostedPaymentPage(page).pay();
  await list.expectLoaded();
  expect(sandbox.bodies('/startTransaction')).toMatchObject([{ amount: '92.00', request: SPENT }]);
  expect(sandbox.appointment('A1001').paid?.amount).toBe('92.00');
  await expect(card.root).toContainText('Paid');
});
