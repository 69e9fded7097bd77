import type { Locator, Page } from '@playwright/test';

/** What the app tells screen readers after a loader. It is closed to all else; call this before the app is opened. */
export async function listen(page: Page): Promise<Locator> {
  await page.addInitScript(() => {
    const { attachShadow } = Element.prototype;
    Element.prototype.attachShadow = function (this: Element) {
      return attachShadow.call(this, { mode: 'open' });
    };
  });
  return page.locator('body > [aria-live]');
}
