import type { Locator, Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';

export class PolicyList extends Screen {
  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-manage-policy');
  }

  card(patient: string): Locator {
    return this.root.getByRole('group', { name: patient });
  }

  /** A card has one button: to add a policy, or to see it. */
  async open(patient: string): Promise<void> {
    await this.card(patient).getByRole('button').click();
  }
}

export class PolicyDetailPage extends Screen {
  readonly identityNumber = this.root.getByLabel(this.label('MANAGEPOLICY#UPDATE#FORM#LABEL#NATIONALID'));
  readonly insurer = this.root.getByRole('button', {
    name: this.label('MANAGEPOLICY#UPDATE#FORM#LABEL#INSURANCECOMPANY'),
  });
  readonly summary = this.root.locator('app-policy-summary');
  readonly edit = this.button('MANAGEPOLICY#DETAIL#BUTTON#ACTION#LABEL#UPDATE');
  readonly save = this.button('MANAGEPOLICY#DETAIL#BUTTON#LABEL#UPDATEPOLICY');
  readonly remove = this.button('MANAGEPOLICY#DETAIL#BUTTON#ACTION#LABEL#REMOVE');
  readonly agreeToRemove = this.page
    .locator('ion-modal')
    .getByRole('button', { name: this.label('MANAGEPOLICY#DETAIL#MSG#CHANGE#FINANCIAL#REMOVE').trim() });
  readonly noPolicy = this.text('MANAGEPOLICY#DETAIL#INS#FETCH#MSG#NO#INSURANCE');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-manage-policy-detail');
  }

  async lookUpWith(insurer: string): Promise<void> {
    await this.insurer.click();
    await this.page.locator('app-select-modal, app-choice-list').getByText(insurer).click();
  }
}
