import type { Locator, Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';
import { clinicName } from './names.ts';

/** The provider and where its clinics are. Clinics are named by their ids in the sandbox. */
export class AboutPage extends Screen {
  readonly clinics = this.root.getByRole('listitem');
  /** Of the clinic whose numbers were asked for last. */
  readonly numbers = this.page.locator('app-contact-detail-modal');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-contact-us');
  }

  showWay(facilityId: string): Promise<void> {
    return this.way('CLINICDETAILS#BUTTON#HEAD#GETNAV', facilityId).click();
  }

  showNumbers(facilityId: string): Promise<void> {
    return this.way('CONTACTUS#BTN#CALL', facilityId).click();
  }

  private way(key: string, facilityId: string): Locator {
    return this.root.getByRole('button', { name: `${this.label(key)}: ${clinicName(facilityId, this.language)}` });
  }
}

/** The clinics as cards. */
export class ClinicCards extends Screen {
  readonly cards = this.root.getByRole('listitem');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-hospital-information');
  }

  clinic(facilityId: string): Locator {
    return this.root.getByRole('button', { name: clinicName(facilityId, this.language) });
  }
}

/** One clinic. */
export class ClinicPage extends Screen {
  readonly name = this.root.getByRole('heading', { level: 2 });
  readonly consult = this.button('HOSPITALINFORMATION#FOOTER#BUTTON#TEXT');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-hospital-details');
  }
}
