import type { Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';

/** "Contact us". */
export class EnquiryPage extends Screen {
  readonly mobile = this.root.getByRole('textbox', { name: this.label('SIGNIN#MOBILE#LABEL#MOBILE') });
  readonly email = this.root.getByRole('textbox', { name: this.label('ENQUIRY#CARD#LABEL#EMAIL') });
  readonly question = this.root.getByRole('textbox', { name: this.label('ENQUIRY#CARD#OUTER#HEAD#LABEL#EXPLAIN') });
  readonly submit = this.button('ENQUIRY#BUTTON#SUBMIT');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-enquiry');
  }
}
