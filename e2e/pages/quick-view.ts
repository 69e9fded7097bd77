import type { Locator, Page } from '@playwright/test';
import { Screen, type Language } from '../screen.ts';
import { clinicName, doctorName, specialityName } from './names.ts';

/** The clinics as picture cards. */
export class ClinicChoice extends Screen {
  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-find-doc-hospital');
  }

  clinic(facilityId: string): Locator {
    return this.root.getByRole('button', { name: new RegExp(`^${clinicName(facilityId, this.language)}`) });
  }

  address(facilityId: string): Locator {
    return this.root
      .getByRole('listitem')
      .filter({ hasText: clinicName(facilityId, this.language) })
      .getByRole('button', { name: this.label('CLINICDETAILS#BUTTON#HEAD#GETNAV') });
  }
}

export class QuickView extends Screen {
  readonly title = this.root.getByRole('heading', { level: 1 });
  readonly search = this.root.getByRole('searchbox');
  /** In the place of the search field, where doctors are searched around a place. */
  readonly openSearch = this.root.locator('app-search-opener').getByRole('button');
  readonly place = this.root.locator('app-location-row');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-find-doc');
  }

  doctor(resourceId: string, section: 'ALL' | 'RECENT' = 'ALL'): Locator {
    return this.section(`${section}_DOC`).getByRole('button', { name: doctorName(resourceId, this.language) });
  }

  speciality(id: string): Locator {
    return this.section('FAMOUS_SPECIALITY').getByRole('button', { name: specialityName(id, this.language) });
  }

  viewAll(section: 'ALL_DOC' | 'RECENT_DOC' | 'FAMOUS_SPECIALITY'): Locator {
    return this.section(section).getByRole('button', { name: this.label('FINDDOC#HOME#VIEWALL#VIEWALL') });
  }

  private section(title: string): Locator {
    return this.root.getByRole('region', { name: this.label(`FINDDOC#HOME#TITLE#${title}`) });
  }
}

/** The whole lists behind "View all". */
export class SpecialityList extends Screen {
  readonly rows = this.root.locator('app-speciality-row');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-find-doc-speciality');
  }
}

export class DoctorList extends Screen {
  readonly title = this.root.getByRole('heading', { level: 1 });

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-find-doc-practitioner');
  }

  doctor(resourceId: string): Locator {
    return this.root.getByRole('button', { name: doctorName(resourceId, this.language) });
  }
}
