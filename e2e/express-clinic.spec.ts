import { expect, expectAccessible, test } from './fixtures.ts';
import { clinicName, ExpressClinicPage } from './pages/express-clinic.ts';
import { openHome } from './saved-login.ts';
import { expectFitsEnlarged, expectToast, label, type Language } from './screen.ts';

test.use({ permissions: ['geolocation'], geolocation: { latitude: 24.77, longitude: 46.74 } });

const TEXTS = {
  en: { more: 'Wheelchair access', street: 'Cedar Street' },
  ar: { more: 'مدخل للكراسي المتحركة', street: 'شارع الأرز' },
};

for (const language of ['en', 'ar'] satisfies Language[]) {
  test(`an express clinic is found on the map, and each step back is one (${language})`, async ({ page, sandbox }) => {
    test.slow();
    const texts = TEXTS[language];
    const home = await openHome(page, language);
    const express = new ExpressClinicPage(page, language);
    const nameOf = (code: string) => clinicName(code, language);
    const more = express.root.getByRole('checkbox', { name: texts.more });

    await test.step('what for', async () => {
      await home.button('HOME#CARD#TITLE#EXPRESS').click();
      await more.check();
      await expectAccessible(page);
      await expectFitsEnlarged(page);
      await express.goToClinics();
    });

    await test.step('the nearest clinic first; pin and card go together', async () => {
      await expect(express.cards.first()).toContainText(nameOf('EXP7'));
      await expect(express.pin('EXP7')).toBeVisible();
      await expectAccessible(page);
      await expectFitsEnlarged(page);
      await express.tapCard(express.cards.nth(2));
      await expect(express.selected).toContainText((await express.told.textContent())!.split('\n')[0]);
      await express.pin('EXP7').click();
      await expect(express.selected).toContainText(nameOf('EXP7'));
      await expect(express.told).toContainText(nameOf('EXP7'));
      await expectAccessible(page);
    });

    await test.step('a tap on the map, then a street, sort them anew', async () => {
      const { width, height } = (await express.map.boundingBox())!;
      await express.map.click({ position: { x: width / 2, y: height - 60 } });
      await expect.poll(() => sandbox.bodies('listClinics').length).toBe(2);
      await expect(express.selected).toHaveCount(0);

      await express.area.click();
      await express.root.getByRole('searchbox').fill(texts.street);
      await express.root.getByRole('listitem').getByRole('button', { name: texts.street }).click();
      await expect(express.area).toContainText(texts.street);
      await expect(express.cards.first()).toContainText(nameOf('EXP4'));
      await express.tapCard(express.cards.nth(2));
      await expect(express.selected).toContainText((await express.told.textContent())!.split('\n')[0]);
    });

    await test.step('to the clinic, and back to home step by step', async () => {
      await express.tapCard(express.card('EXP4'));
      await express.select.click();
      await expect(express.cards).toHaveCount(0);
      await expect(express.root).toContainText(nameOf('EXP4'));
      await express.back();
      await expect(express.cards.first()).toContainText(nameOf('EXP7'));
      await page.evaluate('browserDevice.pressBack()');
      await expect(more).toBeChecked();
      await express.back();
      await home.expectLoaded();
    });
  });
}

test('without a map or a position the cards lead on', async ({ page, sandbox, context, expectedErrors }) => {
  expectedErrors.push(/maps\/api\/js/);
  await context.clearPermissions();
  sandbox.fail({ path: 'maps/api/js', times: 9, status: 502, page: true });
  const home = await openHome(page);
  await home.button('HOME#CARD#TITLE#EXPRESS').click();
  const express = new ExpressClinicPage(page);
  await express.goToClinics();
  await expect(express.map).toContainText(label('HOMECARE_LOC#MAP#FAILED'));
  await express.here.click();
  await expectToast(page, label('FETCHING#LOCATION#ERROR'));
  await express.tapCard(express.card('EXP10'));
  await express.select.click();
  await expect(express.root).toContainText(clinicName('EXP10'));
});

test('options and clinics that do not come can be asked for again', async ({ page, sandbox, expectedErrors }) => {
  expectedErrors.push(/502|500/);
  const home = await openHome(page);
  const express = new ExpressClinicPage(page);
  const tryAgain = express.button('msg_try_again');
  sandbox.fail({ path: 'listSkillSetMasters', status: 502, page: true });
  await home.button('HOME#CARD#TITLE#EXPRESS').click();
  await expect(express.continue).toHaveCount(0);
  await tryAgain.click();
  sandbox.fail({ path: 'listClinics', status: 500 });
  await express.continue.click();
  await page
    .locator('app-choose-patient-modal ion-button')
    .filter({ hasText: label('SELECT_PAT#ACTION#BUTTON#CONTINUE') })
    .click();
  await tryAgain.click();
  await expect(express.cards.first()).toBeVisible();
  await page.reload();
  await home.expectLoaded();
});
