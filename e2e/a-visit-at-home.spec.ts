import type { Page } from '@playwright/test';

import { expect, expectAccessible, test } from './fixtures.ts';
import { AppointmentDetail } from './pages/appointment-detail.ts';
import { BookingResult, SlotUnavailable } from './pages/booking-result.ts';
import { CataloguePage, HomeCareSlotsPage } from './pages/catalogue.ts';
import { DiscountInputs } from './pages/discounts.ts';
import { HomeCareSummaryPage, TermsSheet } from './pages/home-care-order.ts';
import { HostedPaymentPage } from './pages/hosted-payment.ts';
import { PatientChooser } from './pages/patient-chooser.ts';
import { expectTotalInFoot } from './pages/pay-foot.ts';
import { PlacePage } from './pages/place.ts';
import { ServiceGroups, reachServiceGroups } from './pages/service-choice.ts';
import { openHome } from './saved-login.ts';
import { expectFitsEnlarged, label, type Language } from './screen.ts';

const TEXTS = {
  en: {
    street: 'Dawn Square',
    quarter: 'Al Fajr',
    heading: 'Tests',
    group: 'Laboratory',
    tests: ['Blood count', 'Fasting glucose'],
    visit: 'Home visit',
    movedTo: '11:00 AM',
  },
  ar: {
    street: 'ميدان الفجر',
    quarter: 'الفجر',
    heading: 'التحاليل',
    group: 'المختبر',
    tests: ['صورة الدم الكاملة', 'سكر الدم الصائم'],
    visit: 'الزيارة المنزلية',
    movedTo: '١١:٠٠',
  },
};

/** From the services at a place to the summary of two tests. */
async function orderTests(page: Page, language: Language = 'en') {
  const { heading, group, tests } = TEXTS[language];
  await new ServiceGroups(page, language).choose(heading, group);
  await new PatientChooser(page, language).choose();
  const catalogue = new CataloguePage(page, language);
  await catalogue.take(...tests);
  await catalogue.continue.click();
  await new HomeCareSlotsPage(page, language).chooseSlot('10:00');
  return new HomeCareSummaryPage(page, language);
}

for (const language of ['en', 'ar'] satisfies Language[]) {
  test(`two tests at home: ordered, paid, moved and cancelled (${language})`, async ({ page, sandbox }) => {
    test.slow();
    const texts = TEXTS[language];
    const home = await openHome(page, language);
    const result = new BookingResult(page, language);
    const detail = new AppointmentDetail(page, language);

    await test.step('the place, from a street', async () => {
      await home.button('DASHBOARD#HOMECARE#LABEL#TITLE').click();
      await page.getByRole('button', { name: label('HHC#CONSENT#BUTTON#CONTINUE', language) }).click();
      const place = new PlacePage(page, language);
      await place.search(texts.street);
      await expect(place.address).toContainText(label('HOMECARE_LOC#SERVICE#ADDRESS#HOME', language));
      await place.continue.click();
      await place.door.enter('7');
    });

    const summary = await orderTests(page, language);
    await test.step('the price, and what a code takes off', async () => {
      await expect(summary.services).toContainText([...texts.tests, texts.visit]);
      await expect(summary.priceOf(texts.visit)).toContainText('30.00');
      await expect(summary.priceOf('APPT#MOBILE#TITLE#EXPRESS#SERVICE#VATAMT')).toContainText('14.25');
      await expectAccessible(page);
      await expectFitsEnlarged(page);
      await new DiscountInputs(page, language).enter('DAWN20');
      await expect(summary.total).toContainText('116.25');
      await expectTotalInFoot(page, '116.25');
    });

    await test.step('terms, card, result', async () => {
      await summary.payNow.click();
      const terms = new TermsSheet(page, language);
      await expect(terms.continue).toBeDisabled();
      await expectAccessible(page);
      await terms.accept();
      await new HostedPaymentPage(page, language).pay();
      await expect(result.text('HOMECARE#SUCCESS#HEADER#SUCCESS_MSG')).toBeVisible();
      await expect(result.root).toContainText(texts.tests[1]);
      await expectAccessible(page);
      await expectFitsEnlarged(page);
      await result.viewAppointment.click();
    });

    await test.step('the visit gets another time, and is cancelled', async () => {
      for (const text of [texts.tests[0], texts.quarter]) await expect(detail.root).toContainText(text);
      await expectAccessible(page);
      await expectFitsEnlarged(page);
      await detail.choose('reschedule');
      await new HomeCareSlotsPage(page, language).chooseSlot('11:00');
      await page.getByRole('button', { name: label('HC_TASKINFO#ACTION#BUTTON#CONFIRM', language) }).click();
      await result.viewAppointment.click();
      await expect(detail.root).toContainText(texts.movedTo);
      await detail.cancel();
      await home.expectLoaded();
    });
    expect(sandbox.bodies('startTransaction')).toHaveLength(1);
  });
}

test('an order stands an unfriendly server, and is paid once', async ({ page, sandbox, expectedErrors }) => {
  test.slow();
  expectedErrors.push(/502|504|409|500/);
  const home = await openHome(page);
  await reachServiceGroups(page);
  const result = new BookingResult(page);
  const bank = new HostedPaymentPage(page);
  const slots = new HomeCareSlotsPage(page);

  sandbox.fail({ path: 'getHomeCareAddServiceCharge', status: 504 });
  const summary = await orderTests(page);

  await test.step('nothing can be paid before there is a price, and the order waits for it', async () => {
    await page.locator('app-error-modal').getByRole('button').last().click();
    await expect(summary.tryAgain).toBeVisible();
    await expect(summary.actions).toHaveCount(0);
    await summary.tryAgain.click();
    await expect(summary.payNow).toBeVisible();
  });

  await test.step('a time that has gone meanwhile', async () => {
    sandbox.fail({ path: 'startTransaction', status: 409, body: { message: 'VXEM130-Selected Slot is blocked' } });
    await summary.payNow.click();
    await new TermsSheet(page).accept();
    await new SlotUnavailable(page).chooseAnother.click();
    await slots.chooseSlot('11:00');
    await expect(summary.root).toContainText('11:00 AM');
  });

  await test.step('a refused card, then an outcome that cannot be read', async () => {
    await summary.payNow.dblclick();
    await new TermsSheet(page).accept();
    await bank.payWithRefusedCard();
    await expect(result.notPaid).toBeVisible();
    await result.retry.click();
    await bank.ready();
    sandbox.fail({ path: 'transactionDetail', status: 502, page: true });
    await bank.pay();
    await expect(summary.problem).toHaveText(label('FINDDOC#CONFIRM#ERROR#UNKNOWNPAYMENT'));
    await expect(summary.actions).toHaveCount(1);
    await summary.checkPayment.click();
    await expect(result.text('HOMECARE#SUCCESS#HEADER#SUCCESS_MSG')).toBeVisible();
    const booked = sandbox.state.appointments.filter(({ clinicCode }) => clinicCode === 'HT-LABHOME');
    expect(booked.map(({ paid }) => paid?.amount)).toEqual(['139.25']);
    await result.home.click();
    await home.expectLoaded();
  });

  await test.step('a reload of the summary leads home', async () => {
    await page.evaluate(`location.hash = '/home-care-service-summary'`);
    await expect(summary.root).toBeVisible();
    await page.reload();
    await home.expectLoaded();
  });
});
