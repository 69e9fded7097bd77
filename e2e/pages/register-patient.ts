import { expect, type Locator, type Page } from '@playwright/test';

import { MARITAL_STATUSES, OCCUPATIONS, RELIGIONS } from '../../sandbox/data/demographics.ts';
import { findInsurer } from '../../sandbox/data/insurers.ts';
import { Screen, type Language } from '../screen.ts';
import { relationName } from './names.ts';

const LABEL = 'PAT_REGISTRATION#FORM#LABEL#';

/** The registration form, in either of its hosts. Fields go by the end of their label's key. */
abstract class RegistrationForm extends Screen {
  /** The labels of all fields in sight. */
  readonly fields = this.root.locator('.in-label');
  readonly idNumber = this.typed('NATIONALID');
  readonly firstName = this.typed('FIRSTNAME');
  readonly middleName = this.typed('MIDDLENAME');
  readonly lastName = this.typed('LASTNAME');
  readonly visitor = this.root.getByRole('checkbox');

  typed(field: string): Locator {
    return this.root.getByLabel(this.label(LABEL + field)).and(this.root.locator('input'));
  }

  /** A field that opens a list or the calendar. */
  chooser(field: string): Locator {
    return this.root.locator('app-generated-form').getByRole('button', { name: this.label(LABEL + field) });
  }

  async choose(field: string, entry: string): Promise<void> {
    await this.chooser(field).click();
    await this.pick(entry);
  }

  async chooseReligion(code = 'ISL'): Promise<void> {
    await this.choose('RELIGION', RELIGIONS[code][this.language]);
  }

  protected async pick(entry: string): Promise<void> {
    const list = this.page.locator('app-select-modal, app-choice-list, app-choose-country');
    await list.getByText(entry, { exact: true }).click();
    await expect(list).toHaveCount(0);
  }
}

export class RegisterPatientPage extends RegistrationForm {
  readonly registerWithCash = this.button('REGISTER#CONFIRM#BUTTON#CASHREGISTER');
  readonly update = this.button('REGISTER#CONFIRM#BUTTON#UPDATE');
  readonly insurer = this.button('REGISTER#CONFIRM#BUTTON#INSREGISTER');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-register-patient-page');
  }

  /** Types a number that the insurers know, and waits until they have filled in the person. */
  async prefill(idNumber = '1000000001'): Promise<void> {
    await this.idNumber.fill(idNumber);
    await expect(this.firstName).not.toHaveValue('');
    await expect(this.page.locator('ion-modal')).toHaveCount(0);
  }

  /** What no insurer knows. Without a relationship, the one that the form starts with stays. */
  async fillInTheRest(relationship?: string): Promise<void> {
    if (relationship) await this.choose('RELATIONSHIP', relationName(relationship, this.language));
    await this.choose('OCCUPATION', OCCUPATIONS['EMP'][this.language]);
    await this.choose('MARITALSTATUS', MARITAL_STATUSES['S'][this.language]);
    await this.chooseReligion();
  }

  /** By the button at the foot; the lookup's prompt follows. */
  async chooseInsurer(code: string): Promise<void> {
    await this.insurer.click();
    await this.pick(findInsurer(code)?.name[this.language] ?? code);
  }
}

export class MissingDemographicsSheet extends RegistrationForm {
  readonly save = this.button('MISSING#DEMOGRAPHICS#BTN#SUBMIT');
  readonly cash = this.button('MISSING#DEMOGRAPHICS#BTN#CASH');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-missing-demographics');
  }
}

/** The prompt that asks for the declaration: alone, or under the policy that was found. */
export class DeclarationPrompt extends Screen {
  readonly declaration = this.root.getByRole('checkbox');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-insurance-modal');
  }

  async declare(): Promise<void> {
    await this.declaration.check();
    await this.root.locator('footer').getByRole('button').click();
  }
}
