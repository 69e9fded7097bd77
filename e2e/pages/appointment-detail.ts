import { expect, type Locator, type Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';

const ENTRIES = {
  pay: 'APPTPREVIEW#ACTIONSHEET#LABEL#PAY',
  checkIn: 'APPTPREVIEW#ACTIONSHEET#LABEL#CHECKIN',
  rejoin: 'APPTPREVIEW#ACTIONSHEET#LABEL#REJOIN',
  payAndCheckIn: 'APPTPREVIEW#ACTIONSHEET#LABEL#PAYCHECKIN',
  visitDetails: 'APPTPREVIEW#ACTIONSHEET#LABEL#VISTDTLS',
  questionnaire: 'APPTPREVIEW#ACTIONSHEET#LABEL#FILLQUES',
  upload: 'APPTPREVIEW#ACTIONSHEET#LABEL#UPLOADDOCS',
  reschedule: 'APPTPREVIEW#HOME#CARE#ACTIONSHEET#LABEL#RESCHEDULE#APPOINTMENT',
  cancel: 'APPTPREVIEW#HOME#CARE#ACTIONSHEET#LABEL#CANCEL#APPOINTMENT',
  cancelAll: 'APPTPREVIEW#HOME#CARE#ACTIONSHEET#LABEL#CANCEL#ALL#APPOINTMENT',
};
export type Entry = keyof typeof ENTRIES;

/** The page of one appointment. */
export class AppointmentDetail extends Screen {
  /** In the foot, beside the actions. */
  readonly pay = this.button(ENTRIES.pay);
  readonly checkPayment = this.button('FINDDOC#CONFIRM#BUTTON#CHECKPAYMENT');
  readonly actions: ActionSheet;
  readonly cancelQuestion: CancelQuestion;
  readonly receipt: CheckinReceipt;

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-appointment-preview');
    this.actions = new ActionSheet(page, language);
    this.cancelQuestion = new CancelQuestion(page, language);
    this.receipt = new CheckinReceipt(page, language);
  }

  async openActions(): Promise<void> {
    const open = this.button('APPTPREVIEW#SUCCESS#BUTTON#ACTIONS');
    // A visit of a series opens over the page of all.
    await expect(open).toHaveCount(1);
    await open.click();
    await expect(this.actions.root).toBeVisible();
  }

  async choose(entry: Entry): Promise<void> {
    await this.openActions();
    await this.actions.button(ENTRIES[entry]).click();
  }

  /** Opens the sheet, looks, and closes it again. */
  async expectActions(...entries: Entry[]): Promise<void> {
    await this.openActions();
    await expect(this.actions.entries).toHaveText(entries.map((entry) => this.label(ENTRIES[entry])));
    await this.actions.close();
  }

  /** Up to the toast that tells of it. */
  async cancel(entry: 'cancel' | 'cancelAll' = 'cancel'): Promise<void> {
    await this.choose(entry);
    await this.cancelQuestion.answer('YES');
    await expect(this.page.getByText(this.label('APPTPREVIEW#SUCCESS#MESSAGE#APPTCANCELLED'))).toBeVisible();
  }
}

export class ActionSheet extends Screen {
  readonly entries = this.root.locator('.v-sheet-list').getByRole('button');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-action-list-modal');
  }

  async close(): Promise<void> {
    await this.button('HEALTHPKG#SUCCESS#BUTTON#CLOSE').click();
    await expect(this.root).toHaveCount(0);
  }
}

export class CancelQuestion extends Screen {
  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-appointment-cancel-modal');
  }

  async answer(word: 'YES' | 'NO'): Promise<void> {
    await this.button(`CANCELAPPT#SUCCESS#BUTTON#${word}`).click();
    await expect(this.root).toHaveCount(0);
  }
}

export class CheckinReceipt extends Screen {
  readonly queue: Locator = this.root.getByRole('status');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-appointment-checkin-modal');
  }

  async goHome(): Promise<void> {
    await this.button('VISITINFO#FOOTER#ACTIONBUTTON#BACKTOHOME').click();
  }
}
