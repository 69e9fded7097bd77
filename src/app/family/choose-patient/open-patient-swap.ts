import { Injectable, inject } from '@angular/core';

import type { LinkedPatient } from '../../core/session/session.types';
import { Sheets } from '../../core/ui/sheets';
import type { PatientChoice } from './choose-patient.modal';

/** Asks whose record or care plan is to be shown instead. */
@Injectable({ providedIn: 'root' })
export class PatientSwap {
  private readonly sheets = inject(Sheets);
  private isOpen = false;

  /** The chosen one may be the same; nothing when the sheet was only closed, or when a first tap has asked already. */
  async choose(selectedPatient: LinkedPatient | undefined): Promise<LinkedPatient | undefined> {
    if (this.isOpen) return undefined;
    this.isOpen = true;
    try {
      const { ChoosePatientModal } = await import('./choose-patient.modal');
      const inputs = {
        showButtons: false,
        selectedPatient,
        filters: { facilityId: null },
        showRegister: false,
        source: 'HEALTHRECORDSUMMARY',
      };
      const options = { dismissible: true, swipe: false };
      const choice = await this.sheets.open<PatientChoice>(ChoosePatientModal, inputs, options);
      return typeof choice === 'object' ? choice : undefined;
    } finally {
      this.isOpen = false;
    }
  }
}
