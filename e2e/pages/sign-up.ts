import { expect, type Locator, type Page } from '@playwright/test';

import { ONE_TIME_CODE } from '../../sandbox/data/accounts.ts';
import { Screen, expectToast, type Language } from '../screen.ts';

export const NEWCOMER = {
  mobile: '500000011',
  firstName: 'Omar',
  lastName: 'Alqahtani',
  email: 'omar@example.com',
  pin: '2468',
};

/** The three stages behind the landing's "Create an account". */
export class SignUpPage extends Screen {
  readonly start = this.button('AUTHLAND#MOBILE#LABEL#SIGNUP');
  readonly number = this.field('SIGNIN#MOBILE#LABEL#MOBILE');
  readonly code = this.field('SIGNIN#MOBILE#LABEL#OTP');
  readonly firstName = this.field('SIGNIN#MOBILE#LABEL#FNAME');
  readonly lastName = this.field('SIGNIN#MOBILE#LABEL#LNAME');
  readonly email = this.field('SIGNIN#MOBILE#LABEL#EMAIL');
  readonly pin = this.field('SIGNIN#MOBILE#LABEL#PASSWORD');
  readonly confirmPin = this.field('SIGNIN#MOBILE#LABEL#CPASSWORD');
  readonly terms = this.root.getByRole('checkbox');
  readonly forward = this.button('SELECT_PAT#ACTION#BUTTON#CONTINUE');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-signin');
  }

  /** From the landing to the last tap; `look` is called on each of the three screens. */
  async signUp(details: Partial<typeof NEWCOMER> = {}, look?: () => Promise<void>): Promise<void> {
    const person = { ...NEWCOMER, ...details };
    await this.start.click();
    await this.number.fill(person.mobile);
    await look?.();
    await this.forward.click();
    await expectToast(this.page, this.label('SIGNIN#MOBILE#SUBTEXT#OTP_WILL_SEND'));
    await this.code.fill(ONE_TIME_CODE);
    await look?.();
    await this.forward.click();
    await this.fillIn(person);
    await look?.();
    await this.forward.click();
  }

  /** From the landing on: a known number leads to the sign-in, a new one to its code. */
  async enterNumber(mobile: string): Promise<void> {
    await this.start.click();
    await this.number.fill(mobile);
    await this.forward.click();
  }

  async fillIn({ firstName, lastName, email, pin } = NEWCOMER): Promise<void> {
    // The loader takes the focus back when it goes.
    await expect(this.firstName).toBeVisible();
    await expect(this.page.locator('ion-loading')).toHaveCount(0);
    await this.firstName.fill(firstName);
    await this.lastName.fill(lastName);
    await this.email.fill(email);
    await this.pin.fill(pin);
    await this.confirmPin.fill(pin);
  }

  private field(key: string): Locator {
    return this.root.getByLabel(this.label(key), { exact: true });
  }
}
