import { Injectable, inject } from '@angular/core';

import type { LinkedPatient } from '../../core/session/session.types';
import { NO_SWIPE, Sheets } from '../../core/ui/sheets';
import type { PatientChoice } from './choose-patient.modal';

/** Asks whose record or care plan is to be shown instead. */
@Injectable({ providedIn: 'root' })
export class PatientSwap {
  private readonly sheets = inject(Sheets);
  private isOpen = false;

  /** The chosen one may be the same; nothing when the sheet was only closed. A second tap meanwhile is ignored. */
  async choose(selectedPatient: LinkedPatient | undefined): Promise<LinkedPatient | undefined> {
    if (this.isOpen) return undefined;
    this.isOpen = true;
    return this.ask(selectedPatient).finally(() => (this.isOpen = false));
  }

  private async ask(selectedPatient: LinkedPatient | undefined): Promise<LinkedPatient | undefined> {
    const { ChoosePatientModal } = await import('./choose-patient.modal');
    const inputs = {
      showButtons: false,
      selectedPatient,
      // Else the one who has last seen a doctor would be marked.
      chosenBefore: selectedPatient,
      filters: { facilityId: null },
      showRegister: false,
      source: 'HEALTHRECORDSUMMARY',
    };
    const choice = await this.sheets.open<PatientChoice>(ChoosePatientModal, inputs, NO_SWIPE);
    return typeof choice === 'object' ? choice : undefined;
  }
}
