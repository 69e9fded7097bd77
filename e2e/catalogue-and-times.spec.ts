import type { Page } from '@playwright/test';

import { FRIDAY } from '../sandbox/clock.ts';
import { expect, expectAccessible, test } from './fixtures.ts';
import { CataloguePage, HomeCareSlotsPage } from './pages/catalogue.ts';
import { PatientChooser } from './pages/patient-chooser.ts';
import { reachServiceGroups } from './pages/service-choice.ts';
import { comingDay } from './pages/slots.ts';
import { openHome } from './saved-login.ts';
import { drawnOrder, expectFitsEnlarged, type Language } from './screen.ts';

/** For Nora, at her saved address. */
async function openCatalogue(page: Page, heading: string, group: string, language: Language = 'en') {
  await openHome(page, language);
  const groups = await reachServiceGroups(page, language);
  await groups.choose(heading, group);
  await new PatientChooser(page, language).choose(/Nora|نورة/);
  const catalogue = new CataloguePage(page, language);
  await expect(catalogue.rows.first()).toBeVisible();
  return catalogue;
}

test('services by search and by type, the cart, and a time long enough for them', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/50[02]/);
  const catalogue = await openCatalogue(page, 'Tests', 'Laboratory');
  const times = new HomeCareSlotsPage(page);
  await expectAccessible(page);

  await test.step('a test from the last page of the list, found by its name', async () => {
    await catalogue.tick('Blood count').check();
    await catalogue.search.fill('hepat');
    await expect(catalogue.rows).toHaveCount(1);
    await catalogue.tick('Hepatitis B').check();
    await catalogue.search.fill('');
    await expect(catalogue.rows).toHaveCount(25);
    await expect(catalogue.foot).toContainText('SAR 178.25');
    await expectFitsEnlarged(page);
  });

  await test.step('looked at, added, and taken out again', async () => {
    await catalogue.view('Thyroid');
    await expectAccessible(page);
    await catalogue.detail.add.click();
    // Beside the sheet.
    await page.mouse.click(9, 9);
    await expect(catalogue.tick('Thyroid')).toBeChecked();
    await catalogue.viewCart.click();
    await expectAccessible(page);
    await catalogue.cart.rows.filter({ hasText: 'Thyroid' }).click();
    await catalogue.cart.continue.click();
    await expect(catalogue.tick('Thyroid')).not.toBeChecked();
    await expect(catalogue.foot).toContainText('2 added to cart');
  });

  await test.step('times that could not be read are no full day', async () => {
    // Once the page is there: it looks again as it opens, if it knows of the failure by then.
    sandbox.fail({ path: 'getavailability', status: 502, page: true, delay: 500 });
    await catalogue.continue.click();
    await expect(times.text('SLOTS#MOBILE#MESSAGE#NOTLOADED')).toBeVisible();
    await times.button('msg_try_again').click();
    await times.chooseDay(comingDay([FRIDAY]));
    await expect(times.root.getByRole('status')).toContainText(times.label('SLOTS#MOBILE#LABEL#NOSLOTS'));
    await times.chooseSlot('11:30');
    await expect(page.locator('app-home-care-service-summary')).toContainText('11:30');
  });

  await test.step('other services need more time: the last ones before a pause are too late', async () => {
    await times.page.evaluate('browserDevice.pressBack()');
    await expect(times.time('11:30')).toHaveAttribute('aria-pressed', 'true');
    await times.back();
    await catalogue.types.first().click();
    await expect(catalogue.foot).toHaveCount(0);
    await expect(catalogue.rows).toHaveCount(10);
    await catalogue.take('Blood count', 'Fasting glucose', 'Uric acid', 'Clotting');
    await catalogue.continue.click();
    await times.chooseDay();
    await expect(times.time('11:30')).toBeDisabled();
    await expect(times.time('11:00')).toBeEnabled();
    await expectAccessible(page);
    await expectFitsEnlarged(page);
  });
});

test('in Arabic, a service that is told in English only is read in its own order', async ({ page, sandbox }) => {
  const hcInstructions = '8 hours without food';
  const data = [
    { code: 'U24', name: '24-hour urine', hcInstructions, serviceCost: 90, serviceTime: 15, servicetimehm: 'M' },
  ];
  sandbox.fail({ path: 'listHomeCareServices', status: 200, body: { status: 'SUCCESS', data }, times: 9 });
  const catalogue = await openCatalogue(page, 'التحاليل', 'المختبر', 'ar');
  expect(await drawnOrder(catalogue.rows.locator('label'), ['hour urine', '24'])).toEqual(['24', 'hour urine']);
  await catalogue.view('24-hour urine');
  expect(await drawnOrder(catalogue.detail.root, ['hours without food', '8'])).toEqual(['8', 'hours without food']);
  await page.goBack();
  await catalogue.take('24-hour urine');
  await catalogue.viewCart.click();
  expect(await drawnOrder(catalogue.cart.rows, ['hour urine', '24'])).toEqual(['24', 'hour urine']);
});

test('the pages about home care', async ({ page }) => {
  await openHome(page, 'ar');
  for (const [path, name] of [
    ['about-home-care', 'app-about-home-care'],
    ['home-services', 'app-home-service'],
    ['home-service-with-location', 'app-home-service-with-location'],
  ]) {
    await page.evaluate(`location.hash = '/${path}'`);
    await expect(page.locator(`${name} h1`)).toBeVisible();
    await expectAccessible(page);
    await expectFitsEnlarged(page);
  }
  const list = page.locator('app-home-servicedtl-with-location');
  await page.locator('app-home-service-with-location .v-card').first().click();
  await expect(list.getByRole('listitem')).toHaveCount(3);
  await expectAccessible(page);
  await expectFitsEnlarged(page);
  await list.getByRole('searchbox').fill('ريم');
  await expect(list.getByRole('listitem')).toHaveCount(1);
});
