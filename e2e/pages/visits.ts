import type { Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';

/** One visit of a patient's record. */
export class VisitPage extends Screen {
  readonly facts = this.root.locator('app-visit-facts');
  readonly reports = this.root.getByRole('listitem');
  readonly transcript = this.button('VISITDTL#LABEL#CHATTRANSCRIPT');
  readonly feedback = this.button('VISITDTL#LABEL#LEAVE_FEEDBACK');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-visit-details');
  }
}

/** The messages about a visit, on a page of their own. */
export class TranscriptPage extends Screen {
  readonly messages = this.root.getByRole('listitem');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-view-chat');
  }
}

/** The visit behind an appointment, in tabs. */
export class VisitSummary extends Screen {
  readonly tabs = this.root.getByRole('tab');
  readonly content = this.root.getByRole('tabpanel');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-visit-summary');
  }
}
