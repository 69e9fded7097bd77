import type { Locator, Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';

/** The sign-in page while accounts live at the external identity provider. */
export class ExternalSignInPage extends Screen {
  readonly logo = this.root.getByRole('button', { name: 'Voran' });
  readonly title = this.root.getByRole('heading', { level: 1 });
  readonly skip = this.button('AUTHLAND#MOBILE#SKIP');
  /** The one filled button of each screen. */
  readonly forward = this.root.locator('app-loading-button').getByRole('button');
  readonly problem = this.root.getByRole('alert');

  readonly number = this.field('SIGNIN#MOBILE#LABEL#MOBILENUMBER');
  readonly code = this.field('SIGNIN#MOBILE#LABEL#OTP');
  readonly password = this.root.getByPlaceholder(this.label('PLH#SIGNIN#MOBILE#LABEL#PASSWORD'));
  readonly firstName = this.field('SIGNUP#MOBILE#LABEL#FIRSTNAME');
  readonly lastName = this.field('SIGNUP#MOBILE#LABEL#LASTNAME');
  readonly email = this.field('SSOSIGNUP#MOBILE#LABEL#EMAIL');
  /** The only field of its screen: an address for a reset, or for the device check. */
  readonly address = this.root.getByRole('textbox');
  readonly offers = this.root.getByRole('checkbox');
  readonly links = this.root.getByRole('link');
  readonly usePassword = this.button('SIGNIN#MOBILE#BUTTON#LOGINWITHPASS');
  /** On the screens from which a patient may find no way on. */
  readonly needHelp = this.button('RESET#PASSWORD#BUTTON#NEEDHELP');
  readonly resetPassword = this.button('SIGNIN#MOBILE#BUTOON#FORGETPASS');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-signin');
  }

  async submit(field: Locator, text: string): Promise<void> {
    await field.fill(text);
    await this.forward.click();
  }

  /** From the first screen on. */
  async signInByPassword(mobile: string, password: string): Promise<void> {
    await this.submit(this.number, mobile);
    await this.usePassword.click();
    await this.submit(this.password, password);
  }

  async fillNewPassword(password: string): Promise<void> {
    const fields = this.root.locator('input[type=password]');
    await fields.nth(1).fill(password);
    await fields.nth(0).fill(password);
  }

  private field(key: string): Locator {
    return this.root.getByRole('textbox', { name: this.label(key), exact: true });
  }
}

/** The questions and notices of the external sign-in. */
export class SignInPrompt extends Screen {
  readonly withoutOffers = this.button('SIGNUP#MODAL#BTN#CONTINUE');
  readonly updatePassword = this.button('SIGNIN#CONTENT#BUTTON#WEAKPASSWORD');
  readonly asGuest = this.button('ERROR#BUTTON#MESSAGE#SPECIALCASEERROR');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-insurance-modal');
  }
}
