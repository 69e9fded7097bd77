import { test } from '@playwright/test';

/** For a test of what only a browser has, such as its tabs or downloads: the pretended phone skips it. */
export function inBrowserOnly(what: string): void {
  test.skip(!!process.env['PHONE'], what);
}
