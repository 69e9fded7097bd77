import { expect, type Locator, type Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';

/** What a doctor has recommended at one visit, with the sheets that its page opens. */
export class RecommendedServices extends Screen {
  readonly groups = this.root.locator('section');
  readonly foot = this.root.getByRole('contentinfo');
  readonly viewCart = this.button('SERVDTL#LABEL#VIEW_CART');
  readonly refresh = this.button('DRSRVLIST#INS#BUTTON#REFRESH');
  readonly continue = this.button('SERVDTL#ACTION#BUTTON#CONTINUE');
  readonly cart = new ServiceCart(this.page, this.language);
  readonly mode = new ServiceMode(this.page, this.language);
  /** What it asks about insurance and cash. */
  readonly prompt = this.page.locator('app-insurance-modal');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-doctor-service-list');
  }

  tick(name: string): Locator {
    return this.root.getByRole('checkbox', { name });
  }

  service(name: string): Locator {
    return this.root.getByRole('listitem').filter({ hasText: name });
  }

  /** Up to the review. */
  async goOn(): Promise<void> {
    await this.continue.click();
    await this.mode.continue.click();
    await expect(this.root).toHaveCount(0);
  }
}

class ServiceCart extends Screen {
  readonly rows = this.root.locator('.v-sheet-list').getByRole('button');
  readonly continue = this.button('CARTLIST#FILTER#MODAL#BUTTON#APPLY#CONTINUE');

  constructor(page: Page, language: Language) {
    super(page, language, 'app-service-cart-items');
  }
}

class ServiceMode extends Screen {
  readonly continue = this.button('HHC#CONSENT#BUTTON#CONTINUE');

  constructor(page: Page, language: Language) {
    super(page, language, 'app-service-mode-modal');
  }
}

/** What the family still has to book. */
export class AwaitingList extends Screen {
  readonly visits = this.root.locator('button.v-card');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-awaiting-list');
  }

  async choose(tab: 'PACKAGESERVICE' | 'DRRECOMMENDSERVICE'): Promise<void> {
    await this.root.locator('ion-segment-button', { hasText: this.label(`TAB#LBL#${tab}`) }).click();
  }
}
