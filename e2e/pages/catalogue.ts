import { expect, type Locator, type Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';
import { SlotsPage } from './slots.ts';

/** The services of one group of home care, and the cart below them. */
export class CataloguePage extends Screen {
  readonly rows = this.root.getByRole('listitem');
  readonly search = this.root.getByRole('searchbox');
  readonly types = this.root.locator('.types').getByRole('button');
  readonly foot = this.root.getByRole('contentinfo');
  readonly viewCart = this.button('HOMECARE_SERVDTL#LABEL#VIEW_CART');
  readonly continue = this.button('HOMECARE_SERVDTL#ACTION#BUTTON#CONTINUE');
  readonly tryAgain = this.button('msg_try_again');
  readonly cart = new CartSheet(this.page, this.language);
  readonly detail = new ServiceSheet(this.page, this.language);

  constructor(page: Page, language: Language = 'en', selector = 'app-home-care-service-dtl') {
    super(page, language, selector);
  }

  tick(name: string): Locator {
    return this.root.getByRole('checkbox', { name });
  }

  async take(...services: string[]): Promise<void> {
    for (const name of services) await this.tick(name).check();
  }

  async view(name: string): Promise<void> {
    await this.rows.filter({ hasText: name }).getByRole('button').click();
    await expect(this.detail.root).toBeVisible();
  }
}

export class CartSheet extends Screen {
  readonly rows = this.root.locator('.v-sheet-list').getByRole('button');
  readonly continue = this.button('CARTLIST#FILTER#MODAL#BUTTON#APPLY#CONTINUE');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-cart-list');
  }
}

export class ServiceSheet extends Screen {
  readonly add = this.button('HC#SERVICE#DTL#VIEW#PACKAGE#BTN#ADD#TO#CART');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-home-care-service-dtl-vp');
  }
}

/** When a visit at home begins. */
export class HomeCareSlotsPage extends SlotsPage {
  override readonly title = this.root.getByRole('heading', {
    name: this.label('HOMECARESLOT#TITLE#LABEL#SELECT_DATE_TIM'),
  });
  override readonly times = this.root.locator('app-unit-tiles').getByRole('button');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-homr-care-slots');
  }
}
