import type { Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';

export class AccountPage extends Screen {
  readonly name = this.root.getByRole('heading', { level: 2 });
  readonly switchLanguage = this.root.getByRole('button', { name: this.label('ACCOUNT#CARD#ITEMLABEL#SWITCHLANG') });
  readonly languages = this.button('ACCOUNT#CARD#ITEMLABEL#LANGUAGES');
  readonly signOut = this.button('ACCOUNT#CARD#ITEMLABEL#LOGOUT');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-account');
  }
}
