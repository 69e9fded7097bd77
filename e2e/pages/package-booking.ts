import { expect, type Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';
import { SlotsPage } from './slots.ts';

/** The last page of a package's booking: a time, and then what it is for and what it costs. */
export class PackageBooking extends SlotsPage {
  readonly result: PackageResult;
  readonly pay = this.button('HEALTH_PKG_CRM#ACTIONBUTTON#PAY');
  readonly bookService = this.button('HEALTHPKG#ACTIONBUTTON#BOOKSUBSERVICE');
  readonly move = this.button('HEALTH_PKG_CRM#ACTIONBUTTON#RESCHEDULE');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-health-package-slot');
    this.result = new PackageResult(page, language);
  }

  override async expectLoaded(): Promise<void> {
    await expect(this.root.locator('app-month-strip')).toBeVisible();
    await expect(this.root.locator('[aria-busy="true"]')).toHaveCount(0);
  }
}

/** How the booking has ended. */
export class PackageResult extends Screen {
  readonly details = this.button('HEALTHPKG#SUCCESS#BUTTON#VIEW#DETAILS');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-service-confirmation');
  }
}
