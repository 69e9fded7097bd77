import type { Page } from '@playwright/test';

import { expect, expectAccessible, reloadApp, test } from './fixtures.ts';
import { AppointmentCard } from './pages/appointment-card.ts';
import { AppointmentDetail } from './pages/appointment-detail.ts';
import { AppointmentList } from './pages/appointment-list.ts';
import { HomePage } from './pages/home.ts';
import { HostedPaymentPage } from './pages/hosted-payment.ts';
import { RecommendedReview } from './pages/recommended-booking.ts';
import { RecommendedServices } from './pages/recommended-services.ts';
import { ServiceOrderPage } from './pages/service-order.ts';
import { openHome } from './saved-login.ts';
import { expectFitsEnlarged, expectToast, label, type Language } from './screen.ts';
import { addClinicService, addConsultNow, addExpressVisit, addRecommendedServices } from './service-visits.ts';

const TEXTS = {
  en: { clinic: 'Laboratory', tests: ['Blood count', 'Long-term sugar (HbA1c)'] },
  ar: { clinic: 'المختبر', tests: ['صورة الدم الكاملة', 'السكر التراكمي'] },
};

async function openList(page: Page, language?: Language): Promise<AppointmentList> {
  await (await openHome(page, language)).openAppointments();
  const list = new AppointmentList(page, language);
  await list.expectLoaded();
  return list;
}

const tap = (card: AppointmentCard) => card.root.locator('app-name-lines button').click();

async function expectGood(page: Page): Promise<void> {
  await expectAccessible(page);
  await expectFitsEnlarged(page);
}

for (const language of ['en', 'ar'] satisfies Language[]) {
  test(`appointments for services open their orders (${language})`, async ({ page, sandbox }) => {
    const { clinic, tests } = TEXTS[language];
    const ordered = new AppointmentCard(page, addClinicService(sandbox), language);
    const recommended = new AppointmentCard(page, addRecommendedServices(sandbox), language);
    const list = await openList(page, language);
    await expect(ordered.root).toContainText(clinic);
    await expect(ordered.paid).toBeVisible();

    await tap(ordered);
    const order = new ServiceOrderPage(page, 'ordered', language);
    await expect(order.services).toHaveCount(0);
    await order.groups.click();
    await expect(order.services).toHaveCount(2);
    await expect(order.services.last()).toContainText(tests[1]!);
    await expect(order.services.last()).toContainText('103.5');
    await expect(order.root).toContainText('172.50');
    await expect(order.amountPaid).toBeVisible();
    await expectGood(page);
    await order.readDetails(tests[0]!);
    await order.back();

    await list.expectLoaded();
    await tap(recommended);
    const preview = new ServiceOrderPage(page, 'recommended', language);
    await expect(preview.services).toHaveCount(3);
    await expect(preview.root).toContainText('310.50');
    await expect(preview.amountPaid).toBeVisible();
    await preview.back();
    await list.expectLoaded();
  });
}

test('an order that fails to load says so, opens with the next tap, and leads home after a reload', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/502/);
  const card = new AppointmentCard(page, addClinicService(sandbox));
  await openList(page);
  sandbox.fail({ path: 'getchargeforequip', status: 502, page: true });
  await tap(card);
  await expectToast(page, label('ERRORMODAL#OOPS#SUBHEADER#MSG'));
  await tap(card);
  await expect(new ServiceOrderPage(page, 'ordered').groups).toBeVisible();

  await reloadApp(page);
  await expect(page).toHaveURL(/app\/home/);
});

test('after a listed order, the one just booked is shown', async ({ page, sandbox }) => {
  const card = new AppointmentCard(page, addRecommendedServices(sandbox));
  const list = await openList(page);
  await tap(card);
  const preview = new ServiceOrderPage(page, 'recommended');
  await expect(preview.root).toContainText('310.50');
  await preview.back();
  await list.expectLoaded();
  await list.back();

  await new HomePage(page).recommendedTo('Nora').click();
  await new RecommendedServices(page).goOn();
  const review = new RecommendedReview(page);
  await review.pay.click();
  await new HostedPaymentPage(page).pay();
  await review.result.view.click();
  await expect(preview.root).toContainText('908.50');
});

test('an express visit is paid later, once, and can be cancelled', async ({ page, sandbox, expectedErrors }) => {
  expectedErrors.push(/transactionDetail/);
  const id = addExpressVisit(sandbox, 26);
  const card = new AppointmentCard(page, id);
  const bank = new HostedPaymentPage(page);
  await openList(page);
  sandbox.fail({ path: 'transactionDetail', noAnswer: true });
  await card.payNow.click();
  await bank.pay();
  await expectToast(page, label('PAYMENT#TOAST#MSG#UNKNOWN'));
  await card.checkPayment.click();
  await expect(card.payNow).toHaveCount(0);
  expect(sandbox.appointment(id).paid?.amount).toBe('92.00');
  expect(sandbox.bodies('startTransaction')).toHaveLength(1);

  await card.open();
  const detail = new AppointmentDetail(page);
  await expect(detail.root).toContainText('14 Palm Gate Road');
  await expect(detail.root).toContainText('Doctor’s visit');
  await detail.expectActions('cancel');
  await detail.cancel();
  await new AppointmentList(page).expectLoaded();
  await expect(card.root).toHaveCount(0);
});

test('a consultation that has begun at once can be rejoined from its card and its page', async ({
  page,
  context,
  sandbox,
}) => {
  const card = new AppointmentCard(page, addConsultNow(sandbox));
  await openList(page);
  const opened = context.waitForEvent('page');
  await card.rejoin.click();
  await (await opened).close();
  await card.open();
  await new AppointmentDetail(page).expectActions('rejoin', 'questionnaire', 'upload');
});
