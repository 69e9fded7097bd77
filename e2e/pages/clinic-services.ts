import type { Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';
import { CataloguePage } from './catalogue.ts';
import { FacilitySheet, VisitType } from './packages.ts';
import { PatientChooser } from './patient-chooser.ts';
import { SlotsPage } from './slots.ts';

const PAGE = 'app-clinic-add-service';

/** Clinic services from their groups to the checkout, and the way to the emergency room. */
export class ClinicServicesPage extends SlotsPage {
  override readonly title = this.root.getByRole('heading', {
    name: this.label('CLINICSERVICE#HEADER#LABEL#TITLE'),
    level: 1,
  });
  override readonly times = this.root.locator('app-unit-tiles').getByRole('button');
  readonly groups = this.root.locator('[aria-expanded]');
  readonly emergency = this.button('CLINICSERVICE#LIST#LABEL#ERVISIT');
  readonly doctors = this.root.locator('app-emergency-doctors').getByRole('button');
  readonly catalogue: CataloguePage;
  readonly pay = this.button('ERVISIT#ACTIONBUTTON#PAYCONFIRM');
  readonly confirm = this.button('ERVISIT#ACTIONBUTTON#CONFIRM#SERVICE');
  readonly checkPayment = this.button('FINDDOC#CONFIRM#BUTTON#CHECKPAYMENT');
  readonly changeTime = this.button('HEALTHPKG#CONFIRM#BUTTON#CHANGETIME');
  readonly tryAgain = this.button('msg_try_again');
  readonly actions = this.root.locator('.v-foot ion-button');
  readonly problem = this.root.locator('footer').getByRole('alert');
  readonly total = this.priceOf('HEALTH_PKG_CRM#LABEL#PAYMENT#PAYABLE');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, PAGE);
    this.catalogue = new CataloguePage(page, language, PAGE);
  }

  /** Of an open group, at the first clinic that offers it. */
  async choose(service: string, patient?: string | RegExp): Promise<void> {
    await this.root.getByRole('button', { name: service, exact: true }).click();
    const mode = new VisitType(this.page, this.language);
    await mode.button('CLINICSERVICE#MODEOFSERVICE#BUTTON#CONTINUE').click();
    const clinics = new FacilitySheet(this.page, this.language);
    await clinics.button('SELECT_FACILITY#OPTION#BUTTON#CONTINUE').click();
    await new PatientChooser(this.page, this.language).choose(patient);
  }
}

/** Asks where the patient is, and whatever else an emergency visit needs to know. */
export class EmergencyPrompt extends Screen {
  readonly proceed = this.button('ERVISIT#MODAL#LOCATION#PROCEED');
  readonly tryAgain = this.button('ERVISIT#MODAL#BUTTON#ERLOCATIONERROR');
  readonly continueAsNew = this.button('ERVISIT#MODAL#BUTTON#ACTIVEERVISIT#CONTINUEASNEW');
  readonly close = this.root.locator('ion-button').last();

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-insurance-modal');
  }
}
