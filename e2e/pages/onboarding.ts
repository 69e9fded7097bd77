import type { Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';

/** The slides of the first start. Its buttons count as disabled until the slides are there, so a click waits for them. */
export class OnboardingPage extends Screen {
  /** Of the slide in view. */
  readonly title = this.root.getByRole('heading', { level: 2 });
  readonly next = this.button('lbl_next');
  readonly skip = this.button('ONBOARDING#SLIDER#BUTTON#SKIP');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-onboarding-page');
  }
}
