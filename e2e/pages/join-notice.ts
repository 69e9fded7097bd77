import { expect, type Page } from '@playwright/test';

import { expectAccessible } from '../harness/accessibility.ts';
import { phoneOf } from '../phone/phone.ts';
import { Screen, type Language } from '../screen.ts';
import { HostedPaymentPage } from './hosted-payment.ts';

/** A browser opens the room of a video consultation only at a tap, so the app asks for one. On a phone it needn't. */
export class JoinNotice extends Screen {
  readonly join = this.button('APPTPREVIEW#ACTIONS#BUTTON#CHECKINVC');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-join-notice-modal');
  }

  /** Answers with the room. */
  async payAndJoin(): Promise<Page> {
    const bank = new HostedPaymentPage(this.page, this.language);
    await bank.ready();
    const room = this.page.context().waitForEvent('page');
    await bank.pay();
    if (!phoneOf(this.page)) {
      await expect(this.join).toBeVisible();
      await expectAccessible(this.page);
      await this.join.click();
    }
    return room;
  }

  async putOff(): Promise<void> {
    if (!phoneOf(this.page)) await this.button('HEALTHPKG#SUCCESS#BUTTON#CLOSE').click();
  }
}
