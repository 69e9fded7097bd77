import { Injectable, inject } from '@angular/core';

import type { LinkedPatient } from '../../core/session/session.types';
import { ProviderSettings } from '../../core/settings/provider-settings';
import { NO_SWIPE, Sheets } from '../../core/ui/sheets';
import { ChoosePatientModal, type PatientChoice } from '../../family/choose-patient/choose-patient.modal';
import { RegistrationTrip } from '../../family/data/registration-trip';

/** For whom the services or the emergency visit are. */
@Injectable()
export class PatientQuestion {
  private readonly sheets = inject(Sheets);
  private readonly settings = inject(ProviderSettings);
  private readonly registration = inject(RegistrationTrip);

  /** Nothing when nobody was chosen. Whoever is registered first is chosen here afterwards, like anybody else. */
  async openPatientModal(): Promise<LinkedPatient | undefined> {
    const inputs = { showButtons: true, showRegister: true, filters: { facilityId: null } };
    const answer = await this.sheets.open<PatientChoice>(ChoosePatientModal, inputs, NO_SWIPE);
    if (answer !== 'OPENREGISTERPATIENT') return answer;
    this.registration.open(this.settings.getDefaultFacilityForRegistration() ?? undefined);
    return undefined;
  }
}
