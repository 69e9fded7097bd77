import { expect, type Locator, type Page } from '@playwright/test';

import { EXPRESS_SERVICES } from '../../sandbox/data/express-clinics.ts';
import { SERVICE_DOCTORS } from '../../sandbox/data/service-doctors.ts';
import { Screen, type Language } from '../screen.ts';

/** At the chosen clinic: doctor, services, time and price. */
export class ExpressVisit extends Screen {
  readonly continue = this.button('APPT#MOBILE#TITLE#EXPRESS#SERVICE#APPT#CONTINUE');
  readonly dates = this.root.locator('.strip').getByRole('button');
  readonly times = this.root.locator('app-unit-tiles').getByRole('button');
  readonly changePatient = this.button('FINDDOC#CONFIRM#BUTTON#CHANGEPATIENT');
  readonly changeDoctor = this.button('APPT#MOBILE#TITLE#EXPRESS#SERVICE#CHANGEPRACT');
  readonly total = this.priceOf('FINDDOC#CONFIRM#LABEL#TOTALCHARGES');
  readonly pay = this.root.locator('footer ion-button.main');
  readonly payLater = this.button('APPT#MOBILE#TITLE#EXPRESS#SERVICE#APPT#PAYLATER');
  readonly tryAgain = this.button('msg_try_again');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-express-clinic');
  }

  doctor(id: string): Locator {
    return this.root.getByRole('radio', { name: SERVICE_DOCTORS[id].name[this.language] });
  }

  service(code: string): Locator {
    return this.root.getByRole('checkbox', { name: EXPRESS_SERVICES[code].name[this.language] });
  }

  /** Tomorrow, or on another of the next days. */
  async chooseTime(index = 0, daysAhead = 1): Promise<void> {
    await this.dates.nth(daysAhead).click();
    // Until then the times are those of the day before.
    await expect(this.dates.nth(daysAhead)).toHaveAttribute('aria-pressed', 'true');
    await this.times.nth(index).click();
  }
}
