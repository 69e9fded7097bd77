import { expect, expectAccessible, test } from './fixtures.ts';
import { MyRequestsPage, NewRequestPage, RequestDetailPage } from './pages/service-requests.ts';
import { openHome } from './saved-login.ts';
import { expectFitsEnlarged, expectToast, label, type Language } from './screen.ts';

const QUESTION = {
  en: 'Can my father bring his own wheelchair into the lift?',
  ar: 'هل يمكن لوالدي إدخال كرسيه المتحرك إلى المصعد؟',
};

for (const language of ['en', 'ar'] satisfies Language[]) {
  test(`an enquiry is sent and followed, with all else that was asked for (${language})`, async ({
    page,
    sandbox,
    expectedErrors,
  }) => {
    test.slow();
    expectedErrors.push(/502/);
    const home = await openHome(page, language);
    const requests = new MyRequestsPage(page, language);
    const details = new RequestDetailPage(page, language);
    const enquiry = page.locator('app-enquiry').filter({ visible: true });

    await test.step('a pasted question is sent', async () => {
      await home.button('HOME#CARD#TITLE#CONTACTUS').click();
      await enquiry.locator('textarea').fill(QUESTION[language]);
      await enquiry.getByRole('button', { name: label('ENQUIRY#BUTTON#SUBMIT', language), exact: true }).click();
      await expectToast(page, label('SUCCESS#MSG#ENQUIRY', language));
    });

    await test.step("the family's emergency visits, by month", async () => {
      await home.button('HOME#CARD#TITLE#MYSERVICES').click();
      await expect(requests.visits).toHaveCount(3);
      await expect(requests.headings).toHaveCount(2);
      await expectAccessible(page);
      await expectFitsEnlarged(page);
    });

    await test.step('a list that fails is no empty list', async () => {
      sandbox.fail({ path: '/services/list', status: 502, page: true });
      await requests.tab('OPEN').getByRole('tab').press('Enter');
      await requests.button('msg_try_again').click();
      await expect(requests.cards).toHaveCount(5);
      await expect(requests.cards.first()).toContainText(QUESTION[language]);
      await expectAccessible(page);
      await expectFitsEnlarged(page);
    });

    await test.step('the details of the question, and the place of an SOS', async () => {
      await requests.open('ENQ');
      await expect(details.rows).toContainText([label('MYSERVICEDTL#ITEM#VALUE#ENQ', language), QUESTION[language]]);
      await details.back();
      await requests.open('SOS');
      await expect(details.map).toBeVisible();
      await expect.poll(() => details.map.evaluate((map: HTMLImageElement) => map.naturalWidth)).toBeGreaterThan(0);
      await expectAccessible(page);
      await expectFitsEnlarged(page);
      await details.back();
    });

    await test.step('one is deleted, though the answer is lost', async () => {
      await requests.askToDelete('ENQ');
      await requests.answer('NO');
      await expect(requests.cards).toHaveCount(5);
      sandbox.fail({ path: '/services/dismissRequest', lost: true, status: 502, page: true });
      await requests.askToDelete('ENQ');
      await requests.answer('YES');
      await expect(requests.cards).toHaveCount(4);
      expect(sandbox.bodies('/services/dismissRequest')).toHaveLength(1);
    });

    await test.step('a complaint begins as an enquiry', async () => {
      const kinds = new NewRequestPage(page, language);
      await requests.raise.click();
      await expect(kinds.cards).toHaveCount(3);
      await expectAccessible(page);
      await expectFitsEnlarged(page);
      await kinds.button('MYREQUEST#CARD#TITLE#RAISE#A#COMPLAINT').click();
      await expect(enquiry.locator('textarea')).toHaveValue('');
      await expect(page).toHaveURL(/facilityId=10/);
    });
  });
}

test('the layout for requests and complaints says that it is a sample', async ({ page, sandbox }) => {
  test.slow();
  sandbox.changeSettings({ ziVidSettings: { enableRequestComplaintUI: 'Y' } });
  const home = await openHome(page);
  const requests = new MyRequestsPage(page);
  const details = new RequestDetailPage(page);
  const kinds = new NewRequestPage(page);
  const sheet = page.locator('app-service-request-modal');
  const expectSample = async (where: typeof sheet) => {
    await expect(where.getByText(label('SUPPORT#SAMPLE#NOTE'))).toBeVisible();
    await expectAccessible(page);
    await expectFitsEnlarged(page);
  };

  await home.button('HOME#CARD#TITLE#MYSERVICES').click();
  await requests.show('OPEN');
  await expectSample(requests.root);
  await requests.root
    .getByRole('button', { name: label('MYSERVICES#SERVICE#HOMECARESERVICE') })
    .first()
    .click();
  await details.root.getByRole('button', { name: /^Registered/ }).click();
  await expect(details.root).toContainText('Nurse visit');
  await expectSample(details.root);
  await details.button('MYSERVICEDTL#BUTTON#TITLE#ACTION').click();
  await page.getByRole('button', { name: label('MYSERVICES#ACTIONSHEET#ACTION#CANCEL') }).click();
  await expectSample(sheet);
  await page.goBack();
  await expect(sheet).toHaveCount(0);
  await details.back();
  await requests.button('MYSERVICES#SERVICE#NEWREQANDCOMPLAINT').click();
  await expect(kinds.cards).toHaveCount(6);
  await expectSample(kinds.root);
  await kinds.button('MYREQUEST#CARD#TITLE#DISABILITY#SERVICES').click();
  const form = page.locator('app-my-service-request-form').filter({ visible: true });
  await expect(form.getByRole('heading', { level: 1 })).toHaveText(label('MYREQUEST#CARD#TITLE#DISABILITY#SERVICES'));
  await expectSample(form);
});
