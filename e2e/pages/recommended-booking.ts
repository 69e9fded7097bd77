import type { Locator, Page } from '@playwright/test';

import { type Language, Screen } from '../screen.ts';
import { SlotsPage } from './slots.ts';

/** The checkout of recommended services, with another time and the result. */
export class RecommendedReview extends Screen {
  readonly pay = this.button('CLINIC#SERVICE#REVIEW#BTN#PAY#CONFIRM');
  readonly times = new RecommendedTimes(this.page, this.language);
  readonly result = new RecommendedResult(this.page, this.language);

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-doc-rec-service-review');
  }

  /** The services of one directive. */
  group(name: string): Locator {
    return this.root.locator('app-service-blocks section').filter({ hasText: name });
  }

  changeTime(group: string): Locator {
    return this.group(group).getByRole('button', { name: this.label('HC_TASKINFO#ACTION#BUTTON#CHANGE_TIME') });
  }
}

class RecommendedTimes extends SlotsPage {
  override readonly times = this.root.locator('app-unit-tiles').getByRole('button');

  constructor(page: Page, language: Language) {
    super(page, language, 'app-doc-rec-service-slots');
  }
}

class RecommendedResult extends Screen {
  readonly booked = this.root.getByRole('heading', { name: this.label('DOCREC#SERVICE#SUCCESS#LABEL#APPT#SUCCESS') });
  readonly view = this.button('FINDDOC#SUCCESS#BUTTON#VIEW_APPT');
  readonly retry = this.button('FINDDOC#SUCCESS#BUTTON#RETRY');

  constructor(page: Page, language: Language) {
    super(page, language, 'app-doc-rec-service-confirmation');
  }
}
