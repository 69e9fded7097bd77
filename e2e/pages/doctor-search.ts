import { expect, type Locator, type Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';
import { clinicName, doctorName } from './names.ts';

/** The page where the patient types, and the one with the doctors found. */
export class DoctorSearch extends Screen {
  readonly field = this.root.getByRole('searchbox');
  /** On the page of results; leads back to the field. */
  readonly searched = this.root.locator('app-search-opener').getByRole('button');
  readonly place = this.root.locator('app-location-row').getByRole('button');
  readonly options = this.root.locator('app-search-option');
  readonly doctors = this.root.locator('app-doctor-card');
  readonly filter = this.button('FINDDOC#FOOTER#LABEL#FILTER');
  readonly sort = this.button('FINDDOC#FOOTER#LABEL#SORT');
  /** The sheet of either. */
  readonly sheet = this.page.locator('app-filter-doc-modal');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-find-doc-common-search');
  }

  option(name: string): Locator {
    return this.options.filter({ hasText: name }).getByRole('button');
  }

  doctor(resourceId: string): Locator {
    return this.doctors.filter({ hasText: doctorName(resourceId, this.language) }).getByRole('button');
  }

  async expectDoctors(...resourceIds: string[]): Promise<void> {
    await expect(this.doctors).toContainText(resourceIds.map((id) => doctorName(id, this.language)));
    await expect(this.doctors).toHaveCount(resourceIds.length);
  }
}

export class PlaceSheet extends Screen {
  readonly field = this.root.getByRole('searchbox');
  readonly here = this.button('SELECT_LOC#MODAL#LABEL#SELECT_CUR_LOC');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-choose-location-modal');
  }

  async choose(place: string): Promise<void> {
    await this.field.fill(place);
    await this.root.getByRole('listitem').getByRole('button', { name: place }).click();
    await expect(this.root).toHaveCount(0);
  }
}

/** The clinics of a doctor who was found. */
export class DoctorsPlaces extends Screen {
  readonly title = this.root.getByRole('heading', { level: 1 });

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-find-doc-pract-multipleloc');
  }

  clinic(facilityId: string): Locator {
    return this.root.locator('.v-card', { hasText: clinicName(facilityId, this.language) });
  }

  bookAt(facilityId: string): Locator {
    return this.clinic(facilityId).getByRole('button', { name: this.label('FINDDOC#ACTION#BUTTON#BOOKAPPT') });
  }
}
