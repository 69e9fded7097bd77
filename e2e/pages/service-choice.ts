import { expect, type Locator, type Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';
import { PlacePage } from './place.ts';

/** What home care offers at the place. */
export class ServiceGroups extends Screen {
  readonly headings = this.root.locator('[aria-expanded]');
  readonly place = this.root.getByRole('button', { name: this.label('HOMECARE_SERV_LIST#LABEL#SERV_LOC') });

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-home-care-service-list');
  }

  service(name: string): Locator {
    return this.root.getByRole('button', { name, exact: true });
  }

  async choose(heading: string, service: string): Promise<void> {
    const group = this.service(heading);
    if ((await group.getAttribute('aria-expanded')) === 'false') await group.click();
    await this.service(service).click();
  }
}

/** To what home care offers at the family's own address. */
export async function reachServiceGroups(page: Page, language: Language = 'en'): Promise<ServiceGroups> {
  await page.evaluate(`location.hash = '/home-care-service-location'`);
  const place = new PlacePage(page, language);
  await place.row(place.label('HOMECARE_LOC#SERVICE#ADDRESS#HOME')).click();
  await place.continue.click();
  return new ServiceGroups(page, language);
}

/** The patient has such a visit already. */
export class ExistingVisitSheet extends Screen {
  readonly goOn = this.button('HOMECARE_SERV_LIST#ALERT#EXISTING#CONTINUE');
  readonly otherPatient = this.button('HOMECARE_SERV_LIST#ALERT#EXISTING#OTHERPATIENT');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-appointment-cancel-modal');
  }
}

/** Cash, or one of the patient's policies. */
export class PaymentChooser extends Screen {
  readonly selected = this.root.getByRole('radio', { checked: true });
  readonly continue = this.button('SELECT_PAT#ACTION#BUTTON#CONTINUE');
  readonly otherPatient = this.button('HOMECARE_SERV_LIST#ALERT#EXISTING#OTHERPATIENT');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-choose-payment-modal');
  }

  category(name: string): Locator {
    return this.root.getByRole('radio', { name });
  }

  async choose(category: string): Promise<void> {
    await this.category(category).click();
    await this.continue.click();
    await expect(this.root).toHaveCount(0);
  }
}

/** A doctor comes first. */
export class ConsultationFirstPage extends Screen {
  readonly schedule = this.button('SELECT_PAT#ACTION#BUTTON#SCHEDULE#CONSULTATION');
  readonly hasApproval = this.root.getByRole('checkbox');
  readonly approvalCode = this.root.getByRole('textbox');
  readonly request = this.button('SELECT_PAT#ACTION#BUTTON#REQUEST');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-home-care-schedule-consultation');
  }
}
