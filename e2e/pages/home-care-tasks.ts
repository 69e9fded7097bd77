import { expect, type Locator, type Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';

/** The visits of a series, in whatever page. */
export class SeriesVisits extends Screen {
  readonly rows = this.root.locator('button.v-row');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-recurring-visits');
  }

  async asList(): Promise<void> {
    await this.root.locator('ion-segment-button[value=LIST]').click();
  }

  async turnPage(): Promise<void> {
    const first = await this.rows.first().innerText();
    await this.button('HC_TASKINFO#RECURRING#LIST#NEXT').click();
    await expect(this.rows.first()).not.toHaveText(first, { useInnerText: true });
  }

  withoutTime(): Locator {
    return this.rows.filter({ hasText: this.label('HOMECARE#RECURRING#SLOT#UNAVAILABLE') });
  }
}

/** An order that is completed, or a visit that gets another time. */
export class TaskPage extends Screen {
  readonly chooseTime = this.button('HC_TASKINFO#ACTION#BUTTON#CONT_TO_BOOK');
  readonly pay = this.button('HC_TASKINFO#ACTION#BUTTON#PAY_CONFIRM');
  readonly payCash = this.button('HC_TASKINFO#ACTION#BUTTON#PROCEED_WITH_CASH');
  readonly confirm = this.button('HC_TASKINFO#ACTION#BUTTON#CONFIRM');
  readonly changeTime = this.button('HC_TASKINFO#ACTION#BUTTON#CHANGE_TIME');
  readonly actions = this.root.locator('.v-foot ion-button');
  readonly services = this.root.locator('app-task-services').getByRole('listitem');
  readonly payable = this.root.locator('.v-sum dd');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-home-care-task-info');
  }

  async remove(service: string): Promise<void> {
    const name = this.label('HC_TASKINFO#SERVACTION#BUTTON#REMOVE');
    await this.services.filter({ hasText: service }).getByRole('button', { name }).click();
  }

  async keepWithCash(service: string): Promise<void> {
    const name = this.label('HC_TASKINFO#SERVACTION#BUTTON#CONTINUE_WITH_CASH');
    await this.services.filter({ hasText: service }).getByRole('button', { name }).click();
  }
}
