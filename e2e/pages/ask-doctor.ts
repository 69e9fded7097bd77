import type { Locator, Page } from '@playwright/test';

import { messageForm } from '../../sandbox/data/forms/message.ts';
import { Screen, type Language } from '../screen.ts';
import { ClinicalForm } from './clinical-form.ts';

/** The recent visits, and the conversations with their doctors. */
export class AskDoctorPage extends Screen {
  readonly entries = this.root.getByRole('listitem');
  readonly begin = this.button('ASKYOURDOC#HEADER#TITLE#STARTCONVO');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-ask-your-doc');
  }

  async open(name: string): Promise<void> {
    await this.entries.filter({ hasText: name }).first().getByRole('button').click();
  }
}

export class ConversationPage extends Screen {
  readonly messages = this.root.getByRole('article');
  readonly reply = this.button('ASKYOURDOC#VIEWMSG#BUTTON#SENDMSG');
  /** Its name also says whose message it is about. */
  readonly more: Locator = this.root.getByRole('button', {
    name: this.label('ASKYOURDOC#VIEWMSG#ACTIONSHEET#ACTIONS'),
  });

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-ask-your-doc-view-message');
  }

  async choose(action: 'EDIT' | 'DELETE'): Promise<void> {
    await this.more.click();
    await this.inSheet('app-action-list-modal', `ASKYOURDOC#VIEWMSG#ACTIONSHEET#${action}`);
    if (action === 'DELETE') await this.inSheet('app-question', 'ASKYOURDOC#VIEWMSG#ALERT#DELETE#YES');
  }

  private inSheet(sheet: string, key: string): Promise<void> {
    return this.page
      .locator(sheet)
      .getByRole('button', { name: this.label(key), exact: true })
      .click();
  }
}

export class MessagePage extends ClinicalForm {
  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-ask-your-doc-newchat', messageForm());
  }

  async send(text: string): Promise<void> {
    await this.fill('TEXT', text);
    await this.button('ASKYOURDOC#VIEWMSG#BUTTON#SENDMSG').click();
  }
}
