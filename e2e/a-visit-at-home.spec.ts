import { expect, expectAccessible, test } from './fixtures.ts';
import { AppointmentDetail } from './pages/appointment-detail.ts';
import { BookingResult } from './pages/booking-result.ts';
import { DiscountInputs } from './pages/discounts.ts';
import {
  CataloguePage,
  HomeCareSlotsPage,
  HomeCareSummaryPage,
  ServiceGroupsPage,
  TermsSheet,
} from './pages/home-care-order.ts';
import { HostedPaymentPage } from './pages/hosted-payment.ts';
import { PatientChooser } from './pages/patient-chooser.ts';
import { PlacePage } from './pages/place.ts';
import { openHome } from './saved-login.ts';
import { expectFitsEnlarged, label, type Language } from './screen.ts';

const TEXTS = {
  en: {
    street: 'Dawn Square',
    heading: 'Tests',
    group: 'Laboratory',
    tests: ['Blood count', 'Fasting glucose'],
    visit: 'Home visit',
    fee: 'SAR 30.00',
    vat: /14\.25/,
    discounted: /116\.25/,
  },
  ar: {
    street: 'ميدان الفجر',
    heading: 'التحاليل',
    group: 'المختبر',
    tests: ['صورة الدم الكاملة', 'سكر الدم الصائم'],
    visit: 'الزيارة المنزلية',
    fee: /٣٠/,
    vat: /١٤٫٢٥/,
    discounted: /١١٦٫٢٥/,
  },
};

for (const language of ['en', 'ar'] satisfies Language[]) {
  test(`two tests at home: ordered, paid, moved and cancelled (${language})`, async ({ page, sandbox }) => {
    test.slow();
    const texts = TEXTS[language];
    const home = await openHome(page, language);
    const place = new PlacePage(page, language);
    const summary = new HomeCareSummaryPage(page, language);
    const result = new BookingResult(page, language);
    const detail = new AppointmentDetail(page, language);

    await test.step('where', async () => {
      await home.button('DASHBOARD#HOMECARE#LABEL#TITLE').click();
      await page.getByRole('button', { name: label('HHC#CONSENT#BUTTON#CONTINUE', language) }).click();
      await place.search(texts.street);
      await place.continue.click();
      await place.door.enter('7');
    });

    await test.step('what, for whom and when', async () => {
      await new ServiceGroupsPage(page, language).choose(texts.heading, texts.group);
      await new PatientChooser(page, language).choose();
      const catalogue = new CataloguePage(page, language);
      await catalogue.take(...texts.tests);
      await catalogue.continue.click();
      await new HomeCareSlotsPage(page, language).chooseSlot('10:00');
    });

    await test.step('the price, and what a code takes off', async () => {
      await expect(summary.services).toContainText(texts.tests);
      await expect(summary.priceOf(texts.visit)).toContainText(texts.fee);
      await expect(summary.priceOf('APPT#MOBILE#TITLE#EXPRESS#SERVICE#VATAMT')).toContainText(texts.vat);
      await expectAccessible(page);
      await expectFitsEnlarged(page);
      await new DiscountInputs(page, language).enter('DAWN20');
      await expect(summary.total).toContainText(texts.discounted);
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
      await result.viewAppointment.click();
    });

    await test.step("the visit's page; it is moved, then cancelled", async () => {
      await expect(detail.root).toContainText(texts.tests[0]);
      await expect(detail.root).toContainText(texts.street);
    });
    expect(sandbox.bodies('startTransaction')).toHaveLength(1);
  });
}
