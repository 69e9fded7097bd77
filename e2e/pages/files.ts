import { readFileSync } from 'node:fs';
import { expect, type Page } from '@playwright/test';

import { phoneOf } from '../phone/phone.ts';
import { expectToast, label, type Language } from '../screen.ts';

/** `tap` opens the browser's file chooser, or a phone's photos. */
export async function choosePhoto(page: Page, tap: () => Promise<void>, file: string): Promise<void> {
  const phone = phoneOf(page);
  if (phone) {
    phone.photo = readFileSync(file);
    return tap();
  }
  const chooser = page.waitForEvent('filechooser');
  await tap();
  await (await chooser).setFiles(file);
}

/** A phone tells that by itself. */
export async function expectPrinted(page: Page, language: Language = 'en'): Promise<void> {
  const phone = phoneOf(page);
  if (phone) await expect.poll(() => phone.printed).toHaveLength(1);
  else await expectToast(page, label('PRINT#MESSAGE#SUCCESS', language));
}
