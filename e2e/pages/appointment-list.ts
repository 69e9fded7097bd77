import { expect, type Locator, type Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';

export type ListTab = 'UPCOMING' | 'INPROCESS' | 'COMPLETED' | 'MISSED' | 'CANCELLED';

/** The family's appointments under their tabs; `AppointmentCard` works with one of them. */
export class AppointmentList extends Screen {
  readonly tabs = this.root.getByRole('tab');
  readonly headers = this.root.getByRole('heading', { level: 2 });
  readonly cards = this.root.locator('[data-appointment]');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-appointment-list');
  }

  tab(name: ListTab): Locator {
    return this.root.getByRole('tab', { name: this.label(`TAB#LBL#${name}`) });
  }

  async choose(name: ListTab): Promise<void> {
    await this.tab(name).click();
    await this.expectLoaded();
  }

  async expectLoaded(): Promise<void> {
    await expect(this.root.getByRole('tabpanel')).toHaveAttribute('aria-busy', 'false');
    // Until home is covered, its cards answer to the same names.
    await expect(this.page.locator('app-dashboard')).toBeHidden();
  }

  /** The appointments shown, from the top. */
  ids(): Promise<(string | null)[]> {
    return this.cards.evaluateAll((cards) => cards.map((card) => card.getAttribute('data-appointment')));
  }
}
