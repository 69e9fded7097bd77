import type { Locator, Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';

/** The tab with the members of the family. */
export class HealthRecords extends Screen {
  readonly members = this.root.locator('app-patient-card');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-health-records');
  }

  async open(name: string): Promise<void> {
    await this.members.filter({ hasText: name }).locator('.opener').click();
  }
}

/** One patient's record at a glance. */
export class RecordOverview extends Screen {
  readonly patient = this.root.locator('app-patient-card');
  readonly swap = this.button('SELECT_PAT#MODAL#TITLE#SELECT_PAT');
  readonly cards = this.root.locator('app-section-card');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-patient-view');
  }

  card(titleKey: string): Locator {
    return this.cards.filter({ has: this.page.getByRole('heading', { name: this.label(titleKey), exact: true }) });
  }

  async viewAll(titleKey: string): Promise<void> {
    await this.card(titleKey)
      .getByRole('button', { name: this.label('FINDDOC#HOME#VIEWALL#VIEWALL') })
      .click();
  }
}

/** All of one patient's record, in tabs. */
export class RecordDetails extends Screen {
  readonly patient = this.root.locator('app-patient-card');
  readonly swap = this.button('SELECT_PAT#MODAL#TITLE#SELECT_PAT');
  readonly tabs = this.root.getByRole('tab');
  readonly selectedTab = this.root.getByRole('tab', { selected: true });

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-health-record-summary');
  }
}
