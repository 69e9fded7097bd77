import { Injectable, inject } from '@angular/core';
import { type Observable, finalize } from 'rxjs';

import { AppointmentIndex } from '../../visits/appointments/appointment-index';
import { PolicyApiService } from '../../visits/price/policy-api.service';
import { SessionStore } from '../../core/session/session.store';

/** Changes a patient's billing group, and tells the list of policies and home's prices that they are out of date. */
@Injectable({ providedIn: 'root' })
export class FinancialStatusService {
  private readonly api = inject(PolicyApiService);
  private readonly appointments = inject(AppointmentIndex);

  private financialStatusUpdated = false;

  constructor() {
    inject(SessionStore).sessionCleared$.subscribe(() => (this.financialStatusUpdated = false));
  }

  /** However it ends, the server may have acted. */
  change(body: object): Observable<unknown> {
    return this.api.updateFinancialStatus(body).pipe(
      finalize(() => {
        this.financialStatusUpdated = true;
        this.appointments.markChanged();
      }),
    );
  }

  getFinancialStatusUpdated(): boolean {
    return this.financialStatusUpdated;
  }
}
