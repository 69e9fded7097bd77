import type { Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';

export class CardsPage extends Screen {
  readonly cards = this.root.getByRole('listitem');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-manage-cards');
  }

  /** By the last digits of its number. */
  async delete(digits: string): Promise<void> {
    await this.cards.filter({ hasText: digits }).getByRole('button').click();
    const name = this.label('DELETESAVEDCARD#BUTTON#DELETE');
    await this.page.locator('ion-modal').getByRole('button', { name, exact: true }).click();
  }
}
