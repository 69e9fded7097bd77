import { expect, type Locator, type Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';
import { HomePage } from './home.ts';

export class NotificationCenter extends Screen {
  readonly alerts = this.root.locator('app-alert-card');
  /** What belongs to appointments. */
  readonly events = this.root.locator('app-event-card');
  readonly unread = this.root.getByText(this.label('APPTCARD#ALERT#UNREAD'), { exact: true });
  readonly nothing = this.text('NOTIFICATION#PAGE#NO#ALERTS#FOUND');
  readonly dismissAll = this.button('NOTIFICATION#PAGE#DISMISS#ALL');
  /** Its name also tells that some are hidden. */
  readonly filterButton = this.root.getByRole('button', { name: this.label('ALERT#FILTER#MODAL#TITLE#FILTER') });
  readonly tryAgain = this.button('msg_try_again');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-notifications');
  }

  /** From home, once it knows of something unread. */
  async open(): Promise<void> {
    await new HomePage(this.page, this.language).bell(true).click();
    await expect(this.alerts.first()).toBeVisible();
  }

  alert(title: string): Locator {
    return this.alerts.filter({ hasText: title });
  }

  async openAlert(title: string): Promise<void> {
    await this.alert(title).getByRole('button').first().click();
  }

  /** By keyboard; a finger swipes the card aside. */
  deleteButton(title: string): Locator {
    return this.alert(title).getByRole('button', { name: this.label('SAVED#ADDRESS#ACTIONS#BUTTON#DELETE') });
  }

  /** Switches categories on or off. */
  async filter(...keys: string[]): Promise<void> {
    await this.filterButton.click();
    const sheet = this.page.locator('app-alter-filter');
    for (const key of keys) await sheet.getByRole('checkbox', { name: this.label(key) }).click();
    await sheet.getByRole('button', { name: this.label('ALERT#FILTER#MODAL#BUTTON#APPLY#FILTERS') }).click();
    await expect(sheet).toHaveCount(0);
  }
}
