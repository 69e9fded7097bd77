import type { Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';

/** The promo code of whichever checkout is shown. */
export class DiscountInputs extends Screen {
  /** Opens and closes the field. */
  readonly promoRow = this.button('PROMO#LABEL#TITLE#PROMOCODE');
  readonly promoCode = this.root.getByRole('textbox', { name: this.label('PROMO#LABEL#TITLE#PROMOCODE') });
  readonly apply = this.button('PROMO#BTN#LABEL#APPLY');
  readonly remove = this.button('PROMO#BTN#LABEL#REMOVE');
  readonly applied = this.text('PROMO#APPLIED#LABEL#SUCCESS');
  readonly refused = this.text('PROMO#APPLIED#LABEL#FAILURE');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-discount-inputs');
  }

  async enter(code: string): Promise<void> {
    if ((await this.promoRow.getAttribute('aria-expanded')) === 'false') await this.promoRow.click();
    await this.promoCode.fill(code);
    await this.promoCode.press('Enter');
  }
}
