import type { Page } from '@playwright/test';

import { test } from '../fixtures.ts';
import { phoneOf } from './phone.ts';

/** A step about the browser itself: its tab, its downloads, its clipboard. A pretended phone leaves it out. */
export async function inBrowserOnly(page: Page, title: string, step: () => Promise<void>): Promise<void> {
  await (phoneOf(page) ? test.step.skip(title, step) : test.step(title, step));
}
