import type { Locator, Page } from '@playwright/test';

import { reachConfirmation } from './booking-steps.ts';
import type { Failure } from '../sandbox/control.ts';
import { expect, openApp, test } from './fixtures.ts';
import { expectGoneByItself } from './harness/long-waits.ts';
import { AccountPage } from './pages/account.ts';
import { DocumentsPage, UploadSheet } from './pages/documents.ts';
import { EditAccountPage } from './pages/edit-account.ts';
import { EnquiryPage } from './pages/enquiry.ts';
import { FamilyPage, LinkPatientPage } from './pages/family.ts';
import { HealthRecords, RecordOverview } from './pages/health-records.ts';
import { clinicName } from './pages/names.ts';
import { NotificationCenter } from './pages/notification-center.ts';
import { PhoneConsultPage } from './pages/phone-consult.ts';
import { PolicyDetailPage, PolicyList } from './pages/policies.ts';
import { RecordMoney } from './pages/record-money.ts';
import { DeclarationPrompt, MissingDemographicsSheet, RegisterPatientPage } from './pages/register-patient.ts';
import { SignInPage } from './pages/sign-in.ts';
import { openHome, prepareDevice } from './saved-login.ts';
import { label } from './screen.ts';

const FAILURES: Record<string, Omit<Failure, 'path'>> = {
  'a late gateway': { status: 504 },
  'a gateway’s page': { status: 502, page: true },
  'a session that has run out': { status: 401 },
  'no answer': { noAnswer: true },
  'a refusal': { status: 400, body: { status: 'FAILURE', message: 'This is not possible.' } },
};

interface FilledIn {
  field: Locator;
  text: string;
  send: () => Promise<unknown>;
  /** The end of the operation's path. */
  operation: string;
  /** It tells of a late gateway by a toast of its own. */
  isUpload?: true;
}

/** Each fills in a page, or a sheet above one, up to its last button. */
const PAGES: Record<string, (page: Page) => Promise<FilledIn>> = {
  async 'an enquiry'(page) {
    const [home, form, text] = [await openHome(page), new EnquiryPage(page), 'Is the lift wide enough?'];
    await home.button('HOME#CARD#TITLE#CONTACTUS').click();
    await form.question.fill(text);
    return { field: form.question, text, send: () => form.submit.click(), operation: '/services/enquiry' };
  },
  async 'a registration'(page) {
    const form = new RegisterPatientPage(page);
    await (await openHome(page)).openFamily();
    await new FamilyPage(page).register.click();
    await form.prefill();
    await form.fillInTheRest('DAU');
    await form.firstName.fill('Lulu');
    const send = async () => {
      await form.registerWithCash.click();
      await new DeclarationPrompt(page).declare();
    };
    return { field: form.firstName, text: 'Lulu', send, operation: '/registerNewPatient' };
  },
  async 'what an insurer misses, in a sheet above a booking'(page) {
    const sheet = new MissingDemographicsSheet(page);
    await reachConfirmation(page, { patient: 'Reem' });
    await sheet.chooseReligion();
    const field = sheet.chooser('RELIGION');
    return { field, text: 'Islam', send: () => sheet.save.click(), operation: '/registerNewPatient' };
  },
  async 'the account’s details'(page) {
    const [home, form] = [await openHome(page), new EditAccountPage(page)];
    await home.tabs.open('account');
    await new AccountPage(page).editAccount.click();
    await form.name.fill('Nora Salem');
    return { field: form.name, text: 'Nora Salem', send: () => form.update.click(), operation: '/updateProfile' };
  },
  async 'a relative’s number'(page) {
    const [home, form] = [await openHome(page), new LinkPatientPage(page)];
    await home.tabs.open('account');
    await new AccountPage(page).linkPatient.click();
    await new AccountPage(page).linkOtherNumber.click();
    await form.number.fill('500000008');
    const send = () => form.button('FIND_PAT#MOBILE#BUTTON#SEND_OTP').click();
    return { field: form.number, text: '500000008', send, operation: '/sendOtp' };
  },
  async 'a policy that was looked up'(page) {
    const [home, policy] = [await openHome(page), new PolicyDetailPage(page)];
    await home.tabs.open('account');
    await new AccountPage(page).policies.click();
    await new PolicyList(page).open('Nora');
    await policy.lookUpWith('Sahel Cover');
    const send = () => policy.save.click();
    return { field: policy.summary, text: 'Care Plus', send, operation: '/changeFinancialStatus' };
  },
  async 'a request for a call'(page) {
    const [home, call, text] = [await openHome(page), new PhoneConsultPage(page), 'May I take both at night?'];
    await home.expand('HOMECARD#GROUP#OTHSERVICE');
    await home.button('HOME#CARD#TITLE#PHCONSULT').click();
    await call.clinic('Questions about a medicine', clinicName('10')).click();
    await call.choosePatient('Modhi');
    await call.next.click();
    await call.notes.fill(text);
    return { field: call.notes, text, send: () => call.submit.click(), operation: '/services/request' };
  },
  async 'a document'(page) {
    const [home, reports, sheet] = [await openHome(page), new DocumentsPage(page), new UploadSheet(page)];
    await home.tabs.open('records');
    await new HealthRecords(page).open('Nora');
    await new RecordOverview(page).viewAll('PATIENT#LBL#REPORTS');
    await reports.uploadPhotos();
    await sheet.addPhoto('docs/screens/en-home.jpg');
    await sheet.notes.fill('My rash');
    await sheet.chooseType('Radiology');
    return {
      field: sheet.notes,
      text: 'My rash',
      send: () => sheet.send.click(),
      operation: '/persons/document',
      isUpload: true,
    };
  },
  async 'a deposit'(page) {
    const [home, record] = [await openHome(page), new RecordMoney(page)];
    await home.tabs.open('records');
    await new HealthRecords(page).open('Nora');
    await new RecordOverview(page).viewAll('PATIENT#LBL#DEPOSIT');
    await record.addDeposit.click();
    await record.amount.fill('150');
    const send = () => record.deposit.button('NEWDEPOSIT#HEADER#BTN#DEPOSIT').click();
    return { field: record.amount, text: '150', send, operation: '/startTransaction' };
  },
};

for (const [what, fillIn] of Object.entries(PAGES)) {
  test(`${what}: stays as it was filled in, whatever the server answers, and is sent in the end`, async ({
    page,
    sandbox,
    expectedErrors,
  }) => {
    test.slow();
    expectedErrors.push(/Failed to load resource|net::ERR_/);
    const { field, text, send, operation, isUpload } = await fillIn(page);
    const notice = page.locator('app-error-modal');
    const toast = page.locator('ion-toast');
    // Beside the button of a checkout.
    const problem = page.locator('app-pay-footer').getByRole('alert');
    const asked = () => sandbox.bodies(operation).length;
    const expectKept = async () => {
      await expect(notice).toHaveCount(0);
      if (await field.evaluate((element) => element.matches('input, textarea'))) await expect(field).toHaveValue(text);
      else await expect(field).toContainText(text);
    };
    for (const [failure, how] of Object.entries(FAILURES)) {
      await test.step(failure, async () => {
        const before = asked();
        sandbox.fail({ path: operation, ...how });
        await send();
        await expect.poll(asked).toBe(before + 1);
        if (how.status === 401 || (how.status === 504 && !isUpload)) await notice.getByRole('button').last().click();
        else await expect(toast.or(problem).first()).toBeVisible();
        await expectGoneByItself(toast);
        await expectKept();
      });
    }
    // The app goes to the background and comes back.
    await page.evaluate("document.dispatchEvent(new Event('visibilitychange'))");
    await expectKept();
    await test.step('a look at the news', async () => {
      await page.evaluate('browserDevice.notify({ title: "News", additionalData: { foreground: true } })');
      await page.getByRole('button', { name: label('NOTIFICATION#PAGE#NO#VIEW#DETAILS') }).click();
      const center = new NotificationCenter(page);
      await expect(center.alerts.first()).toBeVisible();
      await center.back();
      await expectKept();
    });
    await send();
    await expect.poll(() => sandbox.requests.findLast(({ path }) => path.endsWith(operation))?.status).toBe(200);
  });
}

test('a sign-in: number and PIN stay after a late gateway', async ({ page, sandbox, expectedErrors }) => {
  expectedErrors.push(/504/);
  await prepareDevice(page);
  await openApp(page);
  const form = new SignInPage(page);
  sandbox.fail({ path: 'signin', status: 504 });
  await form.signIn();
  await page.locator('app-error-modal').getByRole('button').last().click();
  await form.forward.click();
  await expect(page).toHaveURL(/app\/home$/);
});
