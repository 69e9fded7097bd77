import { expect, type Locator, type Page } from '@playwright/test';

import { type Language, Screen } from '../screen.ts';

export class PatientChooser extends Screen {
  readonly patients = this.root.getByRole('radio');
  readonly selected = this.root.getByRole('radio', { checked: true });
  readonly continueButton = this.button('SELECT_PAT#ACTION#BUTTON#CONTINUE');
  readonly linkOwnNumber = this.button('SELECT_PAT#ACTION#BUTTON#LINKPATWITHSAMEMOBNO');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-choose-patient-modal');
  }

  patient(name: string | RegExp): Locator {
    return this.root.getByRole('radio', { name });
  }

  /** Without a name, the patient who is selected already. */
  async choose(name?: string | RegExp): Promise<void> {
    if (name) await this.patient(name).click();
    await expect(this.selected).toBeVisible();
    await this.continueButton.click();
    await expect(this.root).toHaveCount(0);
  }
}
