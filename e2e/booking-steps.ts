import { expect, type Page } from '@playwright/test';

import { ClinicChooser } from './pages/clinic-chooser.ts';
import { ConfirmationPage } from './pages/confirmation.ts';
import { PatientChooser } from './pages/patient-chooser.ts';
import { SlotsPage } from './pages/slots.ts';
import { openHome } from './saved-login.ts';
import type { Language } from './screen.ts';

export interface Choices {
  language?: Language;
  video?: boolean;
  facilityId?: string;
  doctor?: string;
  date?: string;
  time?: string;
  /** The account holder when left out. */
  patient?: string;
}

/** From a start with a saved login to the confirmation page. Answers with the slot as the sandbox writes it. */
export async function reachConfirmation(page: Page, choices: Choices = {}): Promise<string> {
  const { language = 'en', video, facilityId = '10', doctor = 'D1', date, time, patient } = choices;
  const home = await openHome(page, language);
  const chooser = new ClinicChooser(page, language);
  if (video) {
    await home.bookVideoVisit();
    await chooser.chooseForVideo(doctor);
  } else {
    await home.bookClinicVisit();
    await chooser.chooseForClinicVisit(facilityId, doctor);
  }
  const slot = await new SlotsPage(page, language).chooseSlot(time, date);
  await new PatientChooser(page, language).choose(patient);
  // A prompt may lie over it already.
  await expect(new ConfirmationPage(page, language).root).toBeAttached();
  return slot;
}
