import type { Locator, Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';

/** Every mode of the page; each shows its own few fields. */
export class EditAccountPage extends Screen {
  readonly name = this.field('EDITPERSON#FORM#LABEL#NAME');
  readonly email = this.field('EDITPERSON#FORM#LABEL#EMAIL');
  readonly firstName = this.field('SIGNIN#MOBILE#LABEL#FNAME');
  readonly lastName = this.field('SIGNIN#MOBILE#LABEL#LNAME');
  readonly oldPin = this.field('EDITPIN#FORM#LABEL#OLD_PWD');
  readonly newPin = this.field('EDITPIN#FORM#LABEL#NEW_PWD');
  readonly confirmPin = this.field('EDITPIN#FORM#LABEL#REENTER_PWD');
  readonly number = this.field('SIGNIN#MOBILE#LABEL#MOBILE');
  readonly code = this.field('SIGNIN#MOBILE#LABEL#OTP');
  readonly update = this.button('EDITPERSON#ACTION#BUTTON#UPDATE');
  /** Sends the code. */
  readonly confirm = this.button('EDITPERSON#ACTION#BUTTON#CONTINUE');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-edit-account');
  }

  async fillPins(oldPin: string, newPin: string): Promise<void> {
    await this.oldPin.fill(oldPin);
    await this.newPin.fill(newPin);
    await this.confirmPin.fill(newPin);
  }

  private field(key: string): Locator {
    return this.root.getByLabel(this.label(key), { exact: true });
  }
}
