import { readFileSync } from 'node:fs';

import type { Page } from '@playwright/test';

import { DEMO_ACCOUNT } from '../sandbox/data/demo-account.ts';
import type { SecureTexts } from '../src/app/core/platform/secure-store.ts';
import type { SecureKey } from '../src/app/core/storage/storage-keys.ts';

const STORE = 'src/app/core/platform/secure-store.browser.ts';

/** Leaves on the device what a sign-in leaves there, written by the app's own storage out of the tested build. */
export async function saveLogin(page: Page, login: { pin?: string } = {}): Promise<void> {
  const { mobile, countryCode, pin } = { ...DEMO_ACCOUNT, ...login };
  await prepareDevice(page, { LOGIN_PHONE: mobile, LOGIN_COUNTRYCODE: countryCode, LOGIN_PIN: pin });
}

/** A device whose patient has seen the first slides. The page is left on an address of the app's site without the app. */
export async function prepareDevice(page: Page, texts: Partial<Record<SecureKey, string>> = {}): Promise<void> {
  await page.goto('/static/tos/en.html');
  await page.evaluate(() => localStorage.setItem('onboardingCompleted', '"true"'));
  const store = await page.evaluateHandle<SecureTexts>(
    `import('/${storeChunk()}').then((m) => new m.EncryptedTexts())`,
  );
  for (const entry of Object.entries(texts)) {
    await store.evaluate((encrypted, [key, text]) => encrypted.write(key, text), entry);
  }
}

function storeChunk(): string {
  const { outputs } = JSON.parse(readFileSync('dist/app/stats.json', 'utf8')) as {
    outputs: Record<string, { entryPoint?: string }>;
  };
  const chunk = Object.keys(outputs).find((name) => outputs[name].entryPoint === STORE && name.endsWith('.js'));
  if (!chunk) throw new Error(`The build has no chunk for ${STORE}.`);
  return chunk;
}
