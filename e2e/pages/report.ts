import type { Locator, Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';

/** The page of one report. */
export class ReportPage extends Screen {
  readonly title = this.root.locator('h2').first();
  readonly next = this.root.getByRole('button', {
    name: this.nameFor('lbl_next', this.label('RPTDTLS#HEADER#TITLE#RPTDTLS')),
  });
  readonly download = this.button('REPORT-DETAILS#FOOTER#ACTIONBUTTON#DOWNLOAD');
  readonly share = this.button('REPORT-DETAILS#FOOTER#ACTIONBUTTON#SHARE');
  /** What the hospital has laid out. */
  readonly frame = this.root.locator('iframe');
  readonly paper = this.frame.contentFrame();
  readonly results = this.root.locator('app-report-table .result');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-report-details');
  }

  attachment(key: string): Locator {
    return this.root.locator('app-report-attachments').getByRole('button', { name: this.label(key) });
  }
}

/** A document, on its page or over a page. */
export class DocumentView extends Screen {
  readonly sheets = this.root.locator('app-pdf-page');
  readonly larger = this.button('PDF#BUTTON#LARGER');
  readonly close = this.button('HEALTHPKG#SUCCESS#BUTTON#CLOSE');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-pdf-viewer, app-document-modal');
  }
}
