import { expect, type Page } from '@playwright/test';

import { PAYMENT_TEXTS } from '../../sandbox/areas/payment-pages.ts';
import { expectGoneByItself } from '../harness/long-waits.ts';
import { Screen, type Language } from '../screen.ts';

/** The bank's page, in the frame that the app opens for it. */
export class HostedPaymentPage extends Screen {
  private readonly texts = PAYMENT_TEXTS[this.language];
  private readonly frame = this.root.frameLocator('iframe');
  readonly amount = this.frame.locator('#amount_id');
  readonly heldUntil = this.frame.locator('#slot-block-expiry-time');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-browser-frame');
  }

  async submitPayment(): Promise<void> {
    await this.submit(this.texts.pay, this.texts.paid);
  }

  /** Pays, and closes the page by hand without waiting until it goes by itself. */
  async pay(): Promise<void> {
    await this.submitPayment();
    await this.close();
  }

  /** Pays and does nothing more, as most patients do. */
  async payAndWait(): Promise<void> {
    await this.submitPayment();
    await expectGoneByItself(this.root);
  }

  /** The card is sent, but what answers it is another page than the bank's result (`sandbox.fail`). */
  async sendUndecided(): Promise<void> {
    await this.submit(this.texts.pay, 'Bad Gateway');
    await this.close();
  }

  async payWithRefusedCard(): Promise<void> {
    await this.frame.getByRole('radio', { name: this.texts.refused }).check();
    await this.payInVain();
  }

  /** The bank takes nothing. */
  async payInVain(): Promise<void> {
    await this.submit(this.texts.pay, this.texts.declined);
    await this.close();
  }

  async cancel(): Promise<void> {
    await this.submit(this.texts.cancel);
    await expect(this.root).toHaveCount(0);
  }

  /** The app has filled the page in. */
  async ready(): Promise<void> {
    await expect(this.amount).not.toHaveValue('');
  }

  /** Some banks' pages want to be alone in their window. */
  async tapWayOut(): Promise<void> {
    const link = '<a href="/elsewhere" target="_top">All services</a>';
    await this.frame.locator('main').evaluate((main, html) => main.insertAdjacentHTML('beforeend', html), link);
    await this.frame.getByRole('link').click();
  }

  async close(): Promise<void> {
    // On a busy machine the page may have gone by itself already.
    await expect(async () => {
      if (await this.root.count()) await this.button('HEALTHPKG#SUCCESS#BUTTON#CLOSE').click({ timeout: 2000 });
    }).toPass();
    await expect(this.root).toHaveCount(0);
  }

  private async submit(button: string, answer?: string): Promise<void> {
    await this.ready();
    await this.frame.getByRole('button', { name: button, exact: true }).click();
    if (answer) await expect(this.frame.getByRole('heading', { name: answer })).toBeVisible();
  }
}
