// `npm run screenshots`: every screen of the main road goes to out/screens, and the README's four to docs/screens.
import { expect, openApp, test } from './fixtures.ts';
import { walkMainRoad } from './main-road.ts';
import { HealthRecords, RecordOverview } from './pages/health-records.ts';
import { openHome } from './saved-login.ts';
import { enlargeText } from './screen.ts';

const IN_README = ['en-home', 'en-slots', 'ar-confirmation'];

test.use({ offersTour: true });

for (const language of ['en', 'ar'] as const) {
  for (const variant of [language, `${language}-large`]) {
    test(variant, async ({ page, sandbox }) => {
      test.slow();
      await openApp(page);
      if (variant !== language) await enlargeText(page);
      await walkMainRoad(page, sandbox, language, async (screen) => {
        // Pictures and fonts arrive after the texts.
        await page.waitForTimeout(700);
        const name = `${variant}-${screen}`;
        await page.screenshot({ path: `out/screens/${name}.png` });
        if (IN_README.includes(name)) await page.screenshot({ path: `docs/screens/${name}.jpg`, quality: 80 });
      });
    });
  }
}

test('record', async ({ page }) => {
  const home = await openHome(page);
  await home.tabs.open('records');
  await new HealthRecords(page).open('Nora');
  await expect(new RecordOverview(page).root.locator('[aria-busy="true"]')).toHaveCount(0);
  await page.waitForTimeout(700);
  await page.screenshot({ path: 'docs/screens/en-record.jpg', quality: 80 });
});
