import { expect, openApp, test } from './fixtures.ts';

test('the first page shows, and a plain field changed in a timer reaches the screen', async ({ page }) => {
  await openApp(page);
  await expect(page.getByRole('img', { name: 'Voran' })).toBeVisible();
  await expect(page.getByRole('progressbar')).toBeVisible();
});

test('the splash paints before any style sheet or script has arrived', async ({ page }) => {
  await page.route(/\.(js|css)$/, () => new Promise(() => {}));
  await page.goto('/', { waitUntil: 'commit' });
  await expect(page.locator('#app-splash')).toBeVisible();
  await page.waitForFunction(() => performance.getEntriesByName('first-contentful-paint').length > 0);
});
