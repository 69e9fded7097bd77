import { expect, type Locator, type Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';

/** The health packages on offer. */
export class PackageList extends Screen {
  readonly title = this.root.getByRole('heading', { level: 1 });
  readonly search = this.root.getByRole('searchbox');
  readonly packages = this.root.locator('.packages').getByRole('button');
  readonly filters: PackageFilters;

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-health-package');
    this.filters = new PackageFilters(page, language);
  }

  speciality(key: string): Locator {
    return this.root.locator('.specialities').getByRole('button', { name: this.label(key), exact: true });
  }

  async open(name: string): Promise<void> {
    await this.packages.filter({ hasText: name }).click();
  }

  async openFilters(): Promise<void> {
    await this.root.getByRole('button', { name: this.label('PACKAGEFILTER#MODAL#TITLE') }).click();
  }
}

export class PackageFilters extends Screen {
  readonly apply = this.button('PACKAGEFILTER#MODAL#OPTION#APPLYFILTER');
  readonly clear = this.button('PACKAGEFILTER#MODAL#OPTION#CLEARFILTER');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-package-filter-modal');
  }

  async tick(group: string, option: string): Promise<void> {
    await this.root.getByRole('button', { name: this.label(group) }).click();
    await this.root.getByRole('checkbox', { name: option }).check();
  }
}

export class PackageDetail extends Screen {
  readonly buy = this.root.locator('footer').getByRole('button');
  readonly visitType: VisitType;
  readonly facilities: FacilitySheet;

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-health-package-dtl');
    this.visitType = new VisitType(page, language);
    this.facilities = new FacilitySheet(page, language);
  }
}

/** At a clinic or at home. */
export class VisitType extends Screen {
  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-prompt-visit-mode');
  }

  async choose(place: 'CLINIC' | 'HOME'): Promise<void> {
    await this.root.getByRole('radio', { name: this.label(`HEALTHPKG#BUTTON#HEAD#REQ${place}`) }).check();
    await this.button('HEALTHPKG#BTN#PACKAGE#BOOKING').click();
    await expect(this.root).toHaveCount(0);
  }
}

export class FacilitySheet extends Screen {
  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-choose-facility-modal');
  }

  async choose(name: string): Promise<void> {
    await this.root.getByRole('radio', { name }).check();
    await this.button('SELECT_FACILITY#OPTION#BUTTON#CONTINUE').click();
  }
}
