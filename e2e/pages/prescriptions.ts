import type { Locator, Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';

abstract class Orders extends Screen {
  /** By its number. */
  order(number: string): Locator {
    return this.root.locator('app-prescription-order').filter({ hasText: number });
  }

  print(number: string): Locator {
    return this.order(number).getByRole('button', { name: this.nameFor('print', number) });
  }

  /** To the pharmacy's page. */
  pharmacy(number: string): Locator {
    return this.order(number).locator('.pharmacy ion-button');
  }
}

/** The tab of a record. */
export class PrescriptionsTab extends Orders {
  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-prescription-component');
  }
}

export class PrescriptionPage extends Orders {
  readonly patient = this.root.locator('app-patient-card');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-prescription-details');
  }
}
