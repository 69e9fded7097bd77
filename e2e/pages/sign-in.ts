import { type Locator, type Page, expect } from '@playwright/test';

import { ONE_TIME_CODE } from '../../sandbox/data/accounts.ts';
import { DEMO_ACCOUNT } from '../../sandbox/data/demo-account.ts';
import { Screen, type Language } from '../screen.ts';

/** The landing and the stages behind it. */
export class SignInPage extends Screen {
  readonly welcome = this.heading('AUTHLAND#MOBILE#LABEL#WELCOME');
  readonly start = this.button('AUTHLAND#MOBILE#LABEL#SIGNIN');
  readonly skip = this.button('AUTHLAND#MOBILE#SKIP');
  readonly otherLanguage = this.root.getByRole('button', { name: this.language === 'en' ? 'العربية' : 'English' });

  readonly country = this.root.getByRole('button', { name: /\+\d+$/ });
  readonly number = this.field('SIGNIN#MOBILE#LABEL#MOBILENUMBER');
  readonly pin = this.field('SIGNIN#MOBILE#LABEL#PASSWORD');
  readonly newPin = this.field('SIGNIN#MOBILE#LABEL#NEWPASSWORD');
  readonly confirmPin = this.field('SIGNIN#MOBILE#LABEL#CPASSWORD');
  readonly code = this.field('SIGNIN#MOBILE#LABEL#OTP');
  readonly forgotPin = this.button('SIGNIN#MOBILE#HINT#PASSWORD');
  readonly sendCode = this.button('SIGNIN#MOBILE#BUTTON#SENDOTP');
  readonly resendCode = this.button('SIGNIN#MOBILE#BUTTON#RESENDOTP');
  readonly forward = this.button('SELECT_PAT#ACTION#BUTTON#CONTINUE');
  readonly problem = this.root.getByRole('alert');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-signin');
  }

  heading(key: string): Locator {
    return this.root.getByRole('heading', { name: this.label(key), exact: true });
  }

  /** From the landing on, as the demo account unless told otherwise. */
  async signIn(login: { mobile?: string; pin?: string } = {}): Promise<void> {
    await this.start.click();
    await this.submit(login);
  }

  async submit({ mobile = DEMO_ACCOUNT.mobile, pin = DEMO_ACCOUNT.pin } = {}): Promise<void> {
    await this.number.fill(mobile);
    await this.pin.fill(pin);
    await this.forward.click();
  }

  async enterCode(): Promise<void> {
    await this.code.fill(ONE_TIME_CODE);
    // The loader of the request before it takes every key until it is gone.
    await expect(this.page.locator('ion-loading')).toHaveCount(0);
    await this.code.press('Enter');
  }

  private field(key: string): Locator {
    return this.root.getByLabel(this.label(key), { exact: true });
  }
}
