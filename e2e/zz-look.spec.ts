import { test, expectAccessible } from './fixtures.ts';
import { openHome } from './saved-login.ts';
import { SlotsPage, comingDay } from './pages/slots.ts';
import { enlargeText, expectFits } from './screen.ts';

for (const language of ['en', 'ar'] as const)
  test(`look ${language}`, async ({ page }) => {
    const shot = async (name: string) => {
      await page.waitForTimeout(700);
      await page.screenshot({ path: `/tmp/w/b6/${language}-${name}.png` });
    };
    const home = await openHome(page, language);
    const card = page.locator('app-home-card-consult-again').first();
    await card.scrollIntoViewIfNeeded();
    await page.waitForTimeout(500);
    await card.evaluate((node) => node.scrollIntoView({ block: 'center' }));
    await shot('home');
    await expectAccessible(page);
    await page.evaluate(() => (location.hash = '#/recently-consulted'));
    await page.locator('app-recently-consulted li').first().waitFor();
    await shot('recent');
    await expectAccessible(page);
    await page.locator('app-recently-consulted ion-button').nth(0).click();
    const slots = new SlotsPage(page, language);
    await slots.expectLoaded();
    await shot('slots');
    await slots.button('SLOTS#BUTTON#LABEL#BOOKINGOPTIONS').or(slots.button('SLOTS#BUTTON#LABEL#OTHERBOOKINGOPTIONS')).click();
    await page.locator('app-booking-options').waitFor();
    await shot('options');
    await expectAccessible(page);
    await page.evaluate('browserDevice.pressBack()');
    await page.waitForTimeout(500);
    await slots.chooseDay(comingDay([5]));
    await shot('slots-friday');
    await slots.button('SLOTS#BUTTON#LABEL#OTHERBOOKINGOPTIONS').click();
    await page.locator('app-booking-options').waitFor();
    await shot('options-friday');
    await expectAccessible(page);
    await enlargeText(page);
    await shot('options-large');
    await expectFits(page);
  });
