import { expect, type Locator, type Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';

/** The sheet with which home offers its tour. */
export class TourOffer extends Screen {
  readonly start = this.button('APPTOUR#MODAL#BUTTON#START');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-show-app-tour');
  }

  async decline(): Promise<void> {
    await this.button('APPTOUR#MODAL#BUTTON#SKIP').click();
    await expect(this.root).toHaveCount(0);
  }
}

/** The running tour: one step after another beside a window in the darkened screen. */
export class GuidedTour extends Screen {
  readonly title = this.root.getByRole('heading');
  readonly next = this.button('lbl_next');
  readonly finish = this.button('APPTOUR#BUTTON#FINISH');
  readonly skip = this.button('APPTOUR#BUTTON#LABEL#SKIP');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, '.driver-popover');
  }

  /** The element that a step shows. */
  target(step: string): Locator {
    return this.page.locator(`[tourstep="${step}"]`).filter({ visible: true });
  }
}
