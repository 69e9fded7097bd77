import { holds } from '../sandbox/rules/schedule.ts';
import { expect, expectAccessible, test } from './fixtures.ts';
import { AppointmentCard } from './pages/appointment-card.ts';
import { AppointmentDetail } from './pages/appointment-detail.ts';
import { AppointmentList } from './pages/appointment-list.ts';
import { HostedPaymentPage } from './pages/hosted-payment.ts';
import { expectTotalInFoot } from './pages/pay-foot.ts';
import { RecommendedReview } from './pages/recommended-booking.ts';
import { AwaitingList, RecommendedServices } from './pages/recommended-services.ts';
import { comingDay } from './pages/slots.ts';
import { openHome } from './saved-login.ts';
import { expectFitsEnlarged, label, type Language } from './screen.ts';

const NAMES = {
  en: { nora: 'Nora', lipids: 'Blood lipids' },
  ar: { nora: 'نورة', lipids: 'دهون الدم' },
};

for (const language of ['en', 'ar'] satisfies Language[]) {
  test(`what a doctor has recommended is chosen and gets times: ${language}`, async ({ page, sandbox }) => {
    const names = NAMES[language];
    const home = await openHome(page, language);
    const list = new RecommendedServices(page, language);

    await home.recommendedTo(names.nora).click();
    await expect(list.foot).toContainText('908.50');
    await expectAccessible(page);
    await expectFitsEnlarged(page);

    await list.viewCart.click();
    await expect(list.cart.rows).toHaveCount(4);
    await expectAccessible(page);
    await expectFitsEnlarged(page);
    await list.cart.rows.filter({ hasText: names.lipids }).click();
    await list.cart.continue.click();
    await expect(list.tick(names.lipids)).not.toBeChecked();
    await expect(list.foot).toContainText('782.00');

    await list.continue.click();
    await expect(list.mode.continue).toBeVisible();
    await expectAccessible(page);
    await expectFitsEnlarged(page);
    await list.mode.continue.click();
    const review = page.locator('app-doc-rec-service-review');
    await expect(review).toContainText('782.00');
    await expect(review).not.toContainText(label('CLINIC#SERVICE#REVIEW#LABEL#SUMMARY#NOSLOTS', language));
    // A directive that the sign-in hides has no calendar to be asked for.
    const asked = sandbox.bodies('/schedules/getavailability').map(({ directiveCode }) => directiveCode);
    expect([...new Set(asked)].sort()).toEqual(['LB', 'RD']);
  });
}

test('a past visit offers what its doctor has recommended', async ({ page }) => {
  await (await openHome(page)).openAppointments();
  const appointments = new AppointmentList(page);
  await appointments.choose('COMPLETED');
  const [last] = await appointments.ids();
  await new AppointmentCard(page, last!).open();
  await expectAccessible(page);
  await new AppointmentDetail(page).button('APPT#DTL#PAGE#REVIEW#RECOMMENDED#SERVICE').click();
  await expect(new RecommendedServices(page).tick(NAMES.en.lipids)).toBeChecked();
});

test('of an insured patient each service shows its answer; what is declined is paid in cash', async ({
  page,
  sandbox,
}) => {
  // axe reads four screens.
  test.slow();
  const home = await openHome(page);
  await home.openAwaiting();
  const awaiting = new AwaitingList(page);
  await expectAccessible(page);
  await awaiting.choose('DRRECOMMENDSERVICE');
  await expectAccessible(page);
  await expectFitsEnlarged(page);
  await awaiting.visits.filter({ hasText: 'Modhi' }).click();

  const list = new RecommendedServices(page);
  await expect(list.root).toContainText('For: Modhi');
  const kidney = list.service('Kidney function');
  await expect(kidney).toContainText(label('DOCTOR#SERVICE#INS#STATS#PENDING'));
  await expect(list.tick('Bone density')).toBeDisabled();
  await expect(list.tick('Retina scan')).toBeDisabled();
  await expect(list.root).not.toContainText('Drawing of blood');
  await expect(list.foot).toContainText('3 added');
  await expectAccessible(page);
  await expectFitsEnlarged(page);

  await list.refresh.click();
  await expect(kidney).toContainText(label('DOCTOR#SERVICE#INS#STATS#APPROVED'));
  // Of the first one the insurer leaves her a share.
  await expect(list.service('HbA1c')).toContainText('SAR 20.70');
  await expect(list.foot).toContainText('SAR 193.20');
  await list.continue.click();
  await expect(list.prompt).toContainText('For: Modhi');
  await list.prompt.getByRole('button', { name: label('DRREC#POP#SERVICE#BUTTON#CONTINUE') }).click();
  await list.mode.continue.click();
  const review = new RecommendedReview(page);
  await expect(review.root).toContainText('SAR 193.20');
  await expectAccessible(page);
  await review.pay.click();
  await new HostedPaymentPage(page).pay();
  await expect(review.result.booked).toBeVisible();
  expect(sandbox.bodies('/startTransaction')).toMatchObject([{ request: { billingGroupCode: 'RIMAL-MUTUAL' } }]);
});

test('insurance that has run out leaves the rest to be booked', async ({ page }) => {
  const home = await openHome(page);
  await home.recommendedTo('Saad').click();
  const list = new RecommendedServices(page);
  await list.continue.click();
  await list.prompt.getByRole('button', { name: label('DRREC#POLICYNVFDATE#BUTTON#CONTINUE') }).click();
  await expect(list.service('Knee X-ray')).toContainText(label('DOCTOR#SERVICE#INS#STATS#EXPIRED'));
  await expect(list.tick('Knee X-ray')).toBeDisabled();
  await expect(list.foot).toContainText('SAR 40.25');
});

const GROUPS = {
  en: { laboratory: 'Laboratory', radiology: 'Radiology' },
  ar: { laboratory: 'المختبر', radiology: 'الأشعة' },
};

for (const language of ['en', 'ar'] satisfies Language[]) {
  test(`recommended services get another time, are paid at the second try and open: ${language}`, async ({
    page,
    sandbox,
  }) => {
    test.slow();
    const names = GROUPS[language];
    const home = await openHome(page, language);
    await home.recommendedTo(NAMES[language].nora).click();
    await new RecommendedServices(page, language).goOn();
    const review = new RecommendedReview(page, language);
    const bank = new HostedPaymentPage(page, language);

    await review.group(names.laboratory).getByRole('button').first().click();
    await expect(review.root).toContainText(NAMES[language].lipids);
    await expectAccessible(page);
    await expectFitsEnlarged(page);

    await review.changeTime(names.radiology).click();
    const date = comingDay([0, 1, 2, 3, 4, 5, 6]);
    await review.times.day(date).click();
    await expectAccessible(page);
    await expectFitsEnlarged(page);
    await review.times.time('09:15').click();
    await expect(review.group(names.radiology)).toContainText(language === 'ar' ? '٠٩:١٥' : '09:15');
    await expect(page.locator('app-doc-rec-service-review')).toHaveCount(1);
    await expect(review.root).toContainText(NAMES[language].lipids);

    await expectTotalInFoot(page, '908.50');
    await review.pay.click();
    await bank.payWithRefusedCard();
    await expect(review.result.retry).toBeVisible();
    await expect.poll(() => holds(sandbox.state).size).toBe(0);
    await review.result.retry.click();
    await bank.pay();
    await expect(review.result.booked).toBeVisible();
    await expectAccessible(page);
    await expectFitsEnlarged(page);
    expect(holds(sandbox.state).size).toBe(0);

    await review.result.view.click();
    const appointment = page.locator('app-service-appt-preview');
    await expect(appointment).toContainText('908.50');
    await expectAccessible(page);
    await expectFitsEnlarged(page);
    await appointment.getByRole('button', { name: label('lbl_back', language), exact: true }).click();
    await expect(page.locator('app-appointment-list')).toBeVisible();
    const booked = sandbox.state.appointments.filter(({ services }) => services?.kind === 'RECOMMENDED');
    expect(booked.map(({ appointmentDateTime }) => appointmentDateTime)).toContain(`${date} 09:15`);
    expect(booked).toHaveLength(2);
  });
}

test('nothing is charged or kept while one of the times is taken, and an unread payment books once', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/409/, /502/);
  await (await openHome(page)).recommendedTo('Nora').click();
  await new RecommendedServices(page).goOn();
  const review = new RecommendedReview(page);
  const taken = { message: 'VXEM130-Selected Slot is blocked' };
  sandbox.fail({ path: '/payments/setSlotAsBlock', status: 409, body: taken });
  await review.pay.click();
  await expect(review.root.getByText(label('DOCTOR#SERVICE#LABEL#SLOT#BLOCK#ISSUE'))).toHaveCount(1);
  await expect.poll(() => holds(sandbox.state).size).toBe(0);
  expect(sandbox.bodies('/payments/startTransaction')).toEqual([]);

  sandbox.fail({ path: '/payments/transactionDetail', status: 502, page: true });
  await review.pay.click();
  await new HostedPaymentPage(page).pay();
  await expect(review.changeTime('Radiology')).toHaveCount(0);
  await review.button('FINDDOC#CONFIRM#BUTTON#CHECKPAYMENT').click();
  await expect(review.result.booked).toBeVisible();
  expect(sandbox.bodies('/payments/startTransaction')).toHaveLength(1);
});

test('a checkout that is opened anew leads home', async ({ page }) => {
  await openHome(page);
  for (const path of [
    'doctor-service-list',
    'doc-rec-service-review',
    'doc-rec-service-slots',
    'doc-rec-service-confirmation',
    'service-appt-preview',
  ]) {
    await page.evaluate(`location.hash = '#/${path}'`);
    await expect(page).toHaveURL(/#\/app/);
  }
});
