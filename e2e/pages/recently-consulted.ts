import type { Locator, Page } from '@playwright/test';

import { type Language, Screen } from '../screen.ts';

export class RecentlyConsulted extends Screen {
  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-recently-consulted');
  }

  /** The latest doctor whom that member of the family has seen. */
  doctorOf(patient: string): Locator {
    return this.root.getByRole('listitem').filter({ hasText: patient }).first();
  }
}
