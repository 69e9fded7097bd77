import { expect, type Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';

/** The last page of an order. */
export class HomeCareSummaryPage extends Screen {
  readonly payNow = this.button('HOMECARE_SERV_SUMMARY#LABEL#PAY_NOW');
  readonly checkPayment = this.button('FINDDOC#CONFIRM#BUTTON#CHECKPAYMENT');
  readonly changeTime = this.button('HC_TASKINFO#ACTION#BUTTON#CHANGE_TIME');
  readonly tryAgain = this.button('msg_try_again');
  readonly actions = this.root.locator('.v-foot ion-button');
  readonly problem = this.root.getByRole('alert');
  readonly services = this.root.locator('.v-card li');
  readonly total = this.priceOf('HOMECARE_SERV_SUMMARY#LABEL#TOTAL_CHG');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-home-care-service-summary');
  }
}

export class TermsSheet extends Screen {
  readonly continue = this.button('TCMODAL#ACTION#BUTTON#CONTINUE');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-tc-modal');
  }

  async accept(): Promise<void> {
    await this.root.getByRole('checkbox').check();
    await this.continue.click();
    await expect(this.root).toHaveCount(0);
  }
}
