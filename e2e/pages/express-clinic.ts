import { expect, type Locator, type Page } from '@playwright/test';

import { EXPRESS_CLINICS } from '../../sandbox/data/express-clinics.ts';
import { Screen, type Language } from '../screen.ts';
import { PatientChooser } from './patient-chooser.ts';

export const clinicName = (code: string, language: Language = 'en') => EXPRESS_CLINICS[code].name[language];

/** What for and where: the steps before those at the clinic itself. */
export class ExpressClinicPage extends Screen {
  readonly continue = this.button('APPT#MOBILE#BTN#EXPRESS#CONTINUE');
  readonly cards = this.root.locator('.cards').getByRole('listitem');
  readonly selected = this.cards.filter({ has: this.page.locator('[aria-pressed=true]') });
  readonly select = this.button('APPT#MOBILE#TITLE#EXPRESS#LOC#CLINIC#SELECT');
  readonly here = this.button('SELECT_LOC#MODAL#LABEL#SELECT_CUR_LOC');
  readonly area = this.root.getByRole('button', { name: this.label('SELECT_LOC#SEARCH#PLACEHOLDER#SEARCH_LOCATION') });
  readonly map = this.root.locator('app-clinic-map');
  /** The pin of the selected clinic. */
  readonly chosenPin = this.map.getByRole('button').filter({ has: this.page.locator('[src*=chosen]') });

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-express-clinic');
  }

  card(code: string): Locator {
    return this.cards.filter({ hasText: clinicName(code, this.language) });
  }

  pin(code: string): Locator {
    return this.map.getByRole('button', { name: clinicName(code, this.language), exact: true });
  }

  async tapCard(card: Locator): Promise<void> {
    await card.locator('[aria-pressed]').click();
  }

  /** As the page offers them, for the patient who is selected already. */
  async goToClinics(): Promise<void> {
    await this.continue.click();
    await new PatientChooser(this.page, this.language).choose();
    await expect(this.cards.first()).toBeVisible();
  }

  /** From the options to what the clinic offers. */
  async choose(code: string): Promise<void> {
    await this.goToClinics();
    await this.tapCard(this.card(code));
    await this.select.click();
  }
}
