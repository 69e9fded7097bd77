import type { Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';

/** Points and coupons: to choose for a checkout, or to look at. */
export class CouponModal extends Screen {
  readonly coupons = this.root.locator('app-coupon-ticket');
  readonly points = this.root.getByRole('textbox');
  readonly card = this.root.locator('app-points-card');
  readonly apply = this.button('COUPON#LABEL#APPLY#AND#CONTINUE');
  readonly exchange = this.button('NO#DATA#EXCHANGE#COUPONS');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-coupon-modal');
  }
}
