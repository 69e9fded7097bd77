import { Injectable, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';

import { PatientSwap } from '../family/choose-patient/open-patient-swap';
import { type RecordPatient, isOf } from '../records/data/record-patients';
import { idOf } from '../records/data/record-request';

/** The swap button on the pages of a care plan. */
@Injectable({ providedIn: 'root' })
export class PlanSwap {
  private readonly chooser = inject(PatientSwap);
  private readonly navigation = inject(NavController);

  /** A plan belongs to its patient: for anybody else the list of plans takes the page's place. */
  async swapPatient(patient: RecordPatient | undefined): Promise<void> {
    const chosen = await this.chooser.choose(patient);
    if (!chosen || (patient && isOf(patient, idOf(chosen)))) return;
    await this.navigation.navigateForward('/careplans', { replaceUrl: true });
  }
}
