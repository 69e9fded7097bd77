import type { Locator, Page } from '@playwright/test';
import { Screen, type Language } from '../screen.ts';
import { clinicName, doctorName, specialityName, specialityOf } from './names.ts';

/** Clinic, speciality and doctor on one page. All three are named by their ids in the sandbox: "10", "FAM", "D1". */
export class ClinicChooser extends Screen {
  readonly otherClinic = this.root.getByRole('button', {
    name: this.label('FINDDOCSPEC#TITLE#LABEL#CHANGE#CLINIC'),
  });
  readonly title: Locator;
  readonly search: Locator;
  readonly doctors: Locator;
  readonly availableToday: Locator;

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-find-clinic-spec-doc');
    this.title = this.root.getByRole('heading', { level: 1 });
    this.search = this.root.getByRole('searchbox');
    this.doctors = this.root.locator('app-doctor-card');
    this.availableToday = this.root.getByRole('switch');
  }

  clinic(facilityId: string): Locator {
    return this.root.getByRole('button', { name: new RegExp(`^${clinicName(facilityId, this.language)}`) });
  }

  /** With the buttons for details and directions. */
  clinicCard(facilityId: string): Locator {
    return this.root.getByRole('listitem').filter({ hasText: clinicName(facilityId, this.language) });
  }

  speciality(specialityId: string): Locator {
    return this.root.getByRole('button', { name: specialityName(specialityId, this.language) });
  }

  symptom(name: string): Locator {
    return this.root.getByRole('button', { name, exact: true });
  }

  doctor(resourceId: string): Locator {
    return this.root.getByRole('button', { name: doctorName(resourceId, this.language) });
  }

  tab(name: 'SPECIALITY' | 'PRACTITIONER'): Locator {
    return this.root.locator('ion-segment-button').filter({ hasText: this.label(`CHOOSE#PRACTSPEC#TAB#${name}`) });
  }

  /** From the list of clinics to the doctor's slots. */
  async chooseForClinicVisit(facilityId: string, resourceId: string): Promise<void> {
    await this.clinic(facilityId).click();
    // A clinic's only speciality is chosen by itself.
    await this.speciality(specialityOf(resourceId)).or(this.doctor(resourceId)).waitFor();
    if (!(await this.doctor(resourceId).isVisible())) await this.speciality(specialityOf(resourceId)).click();
    await this.doctor(resourceId).click();
  }

  /** From the specialities of all clinics to the doctor's slots. */
  async chooseForVideo(resourceId: string): Promise<void> {
    await this.speciality(specialityOf(resourceId)).click();
    await this.doctor(resourceId).click();
  }
}
