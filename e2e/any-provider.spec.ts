import { readFileSync } from 'node:fs';
import type { Page } from '@playwright/test';

import { expect, openApp, test } from './fixtures.ts';
import { walkMainRoad } from './main-road.ts';
import { CarePlanPage, DuePlans } from './pages/care-plans.ts';
import { DoctorSearch, DoctorsPlaces } from './pages/doctor-search.ts';
import { HealthRecords, RecordDetails, RecordOverview } from './pages/health-records.ts';
import { QuickView } from './pages/quick-view.ts';
import { SlotsPage } from './pages/slots.ts';
import { openHome } from './saved-login.ts';
import { expectFits } from './screen.ts';

// A language that neither the app nor its provider speaks; and next to clinic "20".
test.use({ locale: 'ur-PK', permissions: ['geolocation'], geolocation: { latitude: 24.77, longitude: 46.74 } });

const OLD_KEYS = new Set(
  Object.entries(JSON.parse(readFileSync('src/app/core/labels/built-in.json', 'utf8')) as Record<string, string>)
    .filter(([key, text]) => /[a-z]_[a-z]/.test(key) && key !== text)
    .map(([key]) => key),
);

/** All has been loaded, nothing has failed, and every label has its text. */
async function expectSound(page: Page): Promise<void> {
  const shown = page.locator('.ion-page:not(.ion-page-hidden), ion-modal, ion-toast').filter({ visible: true });
  await expect(shown.locator('app-load-state[aria-busy="true"]').filter({ visible: true })).toHaveCount(0);
  await expect(shown.getByRole('alert').filter({ visible: true })).toHaveCount(0);
  const texts = await page.evaluate<string[]>(READ_TEXTS);
  expect(texts.length).toBeGreaterThan(0);
  expect(texts.filter((text) => /[A-Z]#[A-Z]/.test(text) || OLD_KEYS.has(text))).toEqual([]);
}

const READ_TEXTS = `(() => {
  const shown = [...document.querySelectorAll('body *')].filter((element) => element.checkVisibility());
  const named = shown.flatMap((element) => ['aria-label', 'placeholder', 'alt'].map((name) => element.getAttribute(name)));
  return [...document.body.innerText.split('\\n'), ...named].map((text) => text?.trim()).filter(Boolean);
})()`;

test.describe('from the very first start', () => {
  test.use({ offersTour: true });

  test('a visit is booked, paid and cancelled', async ({ page, sandbox }) => {
    test.slow();
    await openApp(page);
    await walkMainRoad(page, sandbox, 'en', (screen) => test.step(screen, () => expectSound(page)));
  });
});

test('home to its end, a record, and a search that leads to free times', async ({ page, sandbox }) => {
  test.slow();
  sandbox.changeSettings({ ziVidSettings: { appointmentWithDiscovery: 'Y' } });
  const home = await openHome(page);
  await expect(page.locator('html')).toHaveAttribute('lang', 'en');
  await expect(home.seen.first()).toBeVisible();
  await expectSound(page);

  await home.tabs.open('records');
  const family = new HealthRecords(page);
  await expect(family.members.first()).toBeVisible();
  await expectSound(page);
  await family.open('Nora');
  const overview = new RecordOverview(page);
  await expect(overview.cards.first()).toBeVisible();
  await expectSound(page);
  await overview.viewAll('PATIENT#LBL#REPORTS');
  const details = new RecordDetails(page);
  for (const tab of await details.tabs.all()) {
    await tab.click();
    await expectSound(page);
  }
  await details.back();
  await overview.back();

  await home.tabs.open('home');
  await home.bookClinicVisit();
  await new QuickView(page).openSearch.click();
  const search = new DoctorSearch(page);
  await search.field.fill('family');
  await expect(search.options.first()).toBeVisible();
  await expectSound(page);
  await search.options.first().getByRole('button').click();
  await expect(search.doctors.first()).toBeVisible();
  await expectSound(page);
  await search.doctor('D1').click();
  const clinics = new DoctorsPlaces(page);
  await expect(clinics.bookAt('20')).toBeVisible();
  await expectSound(page);
  await clinics.bookAt('20').click();
  await new SlotsPage(page).expectLoaded();
  await expectSound(page);
});

test('a word longer than the screen, or a wide table, scrolls no page sideways', async ({ page }) => {
  const word = 'x'.repeat(90);
  const table = `<table><tr>${'<td>Morning</td>'.repeat(12)}</tr></table>`;
  const widen = (key: string, value: unknown) => {
    if (typeof value !== 'string') return value;
    if (key === 'packageContent') return value + table + word;
    return /^(name|text|desc|task_desc|chart_name)$/.test(key) && / /.test(value) ? `${value} ${word}` : value;
  };
  await page.route(/\/(api|r)\//, async (route) => {
    const response = await route.fetch();
    const body = await response.text();
    await route.fulfill({ response, body: /^[[{]/.test(body) ? JSON.stringify(JSON.parse(body, widen)) : body });
  });
  await openHome(page);
  const expectWithin = async (part: string) => {
    const shown = page.locator(part).filter({ visible: true });
    await expect(shown).toContainText(word);
    await expect(shown.locator('app-load-state[aria-busy="true"]')).toHaveCount(0);
    await expectFits(page);
  };

  await new DuePlans(page).open('Diabetes care');
  await expectWithin('app-careplan-details');
  await new CarePlanPage(page).todo.first().click();
  await expectWithin('app-task-details');
  for (const [address, part] of [
    ['about-home-care', 'app-about-home-care'],
    ['express-clinic', 'app-express-clinic'],
  ]) {
    await page.evaluate(`location.hash = '/${address}'`);
    await expectWithin(part);
  }
});
