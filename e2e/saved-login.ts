import type { Page } from '@playwright/test';
import { buildSync } from 'esbuild';

import { DEMO_ACCOUNT } from '../sandbox/data/demo-account.ts';
import type { SecureTexts } from '../src/app/core/platform/secure-store.types.ts';
import type { SecureKey } from '../src/app/core/storage/storage-keys.ts';
import { openApp } from './fixtures.ts';
import { HomePage } from './pages/home.ts';
import type { Language } from './screen.ts';

const STORE = 'src/app/core/platform/secure-store.browser.ts';

/** Leaves on the device what a sign-in leaves there, written by the app's own storage. */
export async function saveLogin(page: Page, login: { pin?: string } = {}): Promise<void> {
  const { mobile, countryCode, pin } = { ...DEMO_ACCOUNT, ...login };
  await prepareDevice(page, { LOGIN_PHONE: mobile, LOGIN_COUNTRYCODE: countryCode, LOGIN_PIN: pin });
}

/** Starts the app for the demo account, up to the home page with its appointments. */
export async function openHome(page: Page, language: Language = 'en'): Promise<HomePage> {
  await saveLogin(page);
  if (language === 'ar')
    await prepareDevice(page, { APP_SELECTED_LANG: JSON.stringify({ localeCode: 'ar', rtl: 'true' }) });
  await openApp(page);
  const home = new HomePage(page, language);
  await home.expectLoaded();
  return home;
}

/** A device whose patient has seen the first slides. The page is left on an address of the app's site without the app. */
export async function prepareDevice(page: Page, texts: Partial<Record<SecureKey, string>> = {}): Promise<void> {
  await page.goto('/static/tos/en.html');
  await page.evaluate(() => localStorage.setItem('onboardingCompleted', '"true"'));
  await page.route('/store.js', (route) => route.fulfill({ contentType: 'text/javascript', body: storeScript() }));
  const store = await page.evaluateHandle<SecureTexts>(`import('/store.js').then((m) => new m.EncryptedTexts())`);
  for (const entry of Object.entries(texts)) {
    await store.evaluate((encrypted, [key, text]) => encrypted.write(key, text), entry);
  }
}

/** On its own: in the build it hangs together with the app, which would start along with it. */
function storeScript(): string {
  return buildSync({ entryPoints: [STORE], bundle: true, format: 'esm', write: false }).outputFiles[0].text;
}
