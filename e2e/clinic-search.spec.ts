import type { Page } from '@playwright/test';

import { expect, expectAccessible, openApp, test } from './fixtures.ts';
import { ClinicChooser } from './pages/clinic-chooser.ts';
import { HomePage } from './pages/home.ts';
import { clinicName, doctorName, specialityName } from './pages/names.ts';
import { SlotsPage } from './pages/slots.ts';
import { openHome, prepareDevice, saveLogin } from './saved-login.ts';
import { enlargeText, expectFits } from './screen.ts';

const LINK = 'deeplink/bookappointment/clinic/pid_D1';

// Next to clinic "20".
test.use({ permissions: ['geolocation'], geolocation: { latitude: 24.77, longitude: 46.74 } });

async function openClinics(page: Page): Promise<ClinicChooser> {
  await (await openHome(page)).bookClinicVisit();
  return new ClinicChooser(page);
}

test('a symptom leads to its specialities, their doctors and one doctor’s clinics; back retraces each step', async ({
  page,
  sandbox,
}) => {
  const chooser = await openClinics(page);
  const recent = chooser.text('FINDDOCSPEC#TITLE#LABEL#RECENTCONSULTED');
  await chooser.search.click();
  await expect(recent).toBeVisible();
  // The field keeps the focus.
  await page.evaluate('browserDevice.pressBack()');
  await expect(recent).toHaveCount(0);
  await chooser.search.click();
  await expect(recent).toBeVisible();
  await expect(chooser.doctor('D1')).toHaveCount(1);
  await expectAccessible(page);

  await chooser.search.fill('cardiology ');
  await expect(chooser.speciality('CARD')).toBeVisible();
  await chooser.search.fill('palm');
  await expect(chooser.clinic('10')).toBeVisible();
  await chooser.search.fill('zz');
  await expect(chooser.text('FINDDOCSPEC#MSG#SEARCH#NODATA')).toBeVisible();
  await chooser.search.fill('fever');
  await chooser.symptom('Fever').click();
  await expectAccessible(page);
  await chooser.speciality('FAM').click();
  await expect(chooser.title).toHaveText('Select practitioner');
  await expect(chooser.doctors).toContainText(['D1', 'D2', 'D5'].map((id) => doctorName(id)));
  await expectAccessible(page);

  await chooser.doctor('D1').click();
  await expect(chooser.title).toHaveText('Select clinic');
  await expect(chooser.clinic('20')).toHaveAccessibleName(/SAR 100\.00.*Monday|SAR 100\.00.*Tuesday/);
  await expectAccessible(page);
  await chooser.back();
  await expect(chooser.doctors).toHaveCount(3);
  await chooser.back();
  await expect(chooser.clinicCard('20')).toBeVisible();
  await expect(chooser.search).toHaveValue('');

  await chooser.search.fill('reem');
  await chooser.doctor('D1').first().click();
  await chooser.clinic('20').click();
  await new SlotsPage(page).expectLoaded();
  expect(sandbox.bodies('getavailability')).toMatchObject([{ facilityId: '20', practitionerId: 'D1' }]);
  expect(sandbox.bodies('searchSymptoms').map(({ searchString }) => searchString as string)).toContain('fever');
});

test('in a clinic a symptom offers the specialities of that clinic', async ({ page }) => {
  const chooser = await openClinics(page);
  await chooser.clinic('20').click();
  await chooser.search.fill('sore');
  await chooser.symptom('Sore throat').click();
  await page.evaluate('browserDevice.pressBack()');
  await expect(chooser.search).toHaveValue('');
  await expect(chooser.speciality('CARD')).toBeVisible();
  await chooser.search.fill('sore');
  await chooser.symptom('Sore throat').click();
  await expect(chooser.root.getByRole('listitem')).toHaveText(['FAM', 'ENT'].map((id) => specialityName(id)));
  await chooser.speciality('ENT').click();
  await expect(chooser.doctors).toContainText([doctorName('D18')]);
});

test('a failed list of the doctors seen before offers another try', async ({ page, sandbox, expectedErrors }) => {
  expectedErrors.push(/502/);
  // Home asks first.
  sandbox.fail({ path: 'getRecentPractitioners', status: 502, page: true, times: 2 });
  const chooser = await openClinics(page);
  await chooser.search.click();
  await chooser.button('msg_try_again').click();
  await expect(chooser.doctor('D1')).toBeVisible();
});

test.describe('a link to a doctor', () => {
  const comeBack = (page: Page) => page.evaluate("document.dispatchEvent(new Event('visibilitychange'))");
  const openLink = (page: Page) => page.evaluate(`browserDevice.openLink('${LINK}')`);

  const countBookings = (page: Page) =>
    page.evaluate("browserDevice.analytics.filter(({ name }) => name.endsWith('/clinic_appointment_button')).length");

  async function expectClinics(page: Page): Promise<ClinicChooser> {
    const chooser = new ClinicChooser(page);
    await expect(chooser.root).toContainText(doctorName('D1'));
    await expect(chooser.clinic('20')).toContainText(clinicName('20'));
    return chooser;
  }

  test('opens the doctor’s clinics, once, from wherever the patient is', async ({ page }) => {
    const home = await openHome(page);
    await openLink(page);
    let chooser = await expectClinics(page);
    await chooser.back();
    await chooser.button('CLINICDETAILS#MODAL#HEADER').first().click();
    await expect(page.getByRole('dialog')).toBeVisible();
    await openLink(page);
    await expectClinics(page);
    await expect(page.getByRole('dialog')).toHaveCount(0);
    await chooser.back();
    await chooser.back();
    await home.expectLoaded();
    await comeBack(page);
    await home.openAppointments();
    await expect(page).toHaveURL(/appointment-list/);

    await openLink(page);
    chooser = await expectClinics(page);
    await chooser.back();
    await chooser.back();
    await expect(page).toHaveURL(/#\/app\/home/);
    expect(await countBookings(page)).toBe(3);
  });

  for (const who of ['a patient', 'a guest']) {
    test(`starts the app for ${who}`, async ({ page }) => {
      await (who === 'a guest' ? prepareDevice(page) : saveLogin(page));
      await page.addInitScript((openLink) => Object.assign(globalThis, { browserDevice: { openLink } }), LINK);
      await openApp(page);
      const chooser = await expectClinics(page);
      await chooser.back();
      await chooser.back();
      await expect(new HomePage(page).root).toBeVisible();
      await comeBack(page);
      expect(await countBookings(page)).toBe(1);
    });
  }
});

test('on a small phone with large text nothing of the search is cut', async ({ page }) => {
  const chooser = await openClinics(page);
  await enlargeText(page);
  await chooser.search.click();
  await expectFits(page);
  await chooser.search.fill('fever');
  for (const next of [
    chooser.symptom('Fever'),
    chooser.speciality('FAM'),
    chooser.doctor('D1'),
    chooser.clinic('20'),
  ]) {
    await expect(next).toBeVisible();
    await expectFits(page);
    await next.click();
  }
});
