import { expect, type Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';
import { PatientChooser } from './patient-chooser.ts';

/** The last page of a booking or a change. */
export class ConfirmationPage extends Screen {
  readonly payNow = this.button('FINDDOC#CONFIRM#BUTTON#CONTINUEPAY');
  readonly payLater = this.button('FINDDOC#CONFIRM#BUTTON#CONTINUEPAYLATER');
  readonly confirm = this.button('FINDDOC#CONFIRM#BUTTON#CONTINUEBOOK');
  readonly reschedule = this.button('FINDDOC#CONFIRM#BUTTON#RESCHEDULE');
  readonly checkPayment = this.button('FINDDOC#CONFIRM#BUTTON#CHECKPAYMENT');
  readonly changePatient = this.button('FINDDOC#CONFIRM#BUTTON#CHANGEPATIENT');
  readonly usePoints = this.button('POINTS#LABEL#SELECT#POINTS');
  readonly selectCoupon = this.button('COUPON#LABEL#SELECT#COUPONCODE');
  /** All the buttons at the page's foot. */
  readonly actions = this.root.locator('.v-foot ion-button');
  readonly problem = this.root.getByRole('alert');
  readonly total = this.priceOf('FINDDOC#CONFIRM#LABEL#TOTALCHARGES');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-find-doc-confirmation');
  }

  async switchTo(patient: string): Promise<void> {
    await this.changePatient.click();
    const chooser = new PatientChooser(this.page, this.language);
    await chooser.patient(patient).click();
    await expect(chooser.root).toHaveCount(0);
  }
}
