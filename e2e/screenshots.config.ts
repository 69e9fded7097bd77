import { defineConfig } from '@playwright/test';

import tests from '../playwright.config.ts';

export default defineConfig(tests, {
  testDir: '.',
  testMatch: 'screenshots.ts',
  outputDir: '../test-results',
  // A patient in the clinics' own zone sees each time once.
  use: { timezoneId: 'Asia/Riyadh', deviceScaleFactor: 1.5 },
});
