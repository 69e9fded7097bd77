import { Injectable, inject } from '@angular/core';
import { type Observable, defer } from 'rxjs';

import { PolicyApiService } from '../../booking/data/policy-api.service';
import { SessionStore } from '../../core/session/session.store';

/** Changes a patient's billing group, and tells the list of policies that it is out of date. */
@Injectable({ providedIn: 'root' })
export class FinancialStatusService {
  private readonly api = inject(PolicyApiService);

  private financialStatusUpdated = false;

  constructor() {
    inject(SessionStore).sessionCleared$.subscribe(() => (this.financialStatusUpdated = false));
  }

  /** However it ends, the server may have acted. */
  change(body: object): Observable<unknown> {
    return defer(() => {
      this.financialStatusUpdated = true;
      return this.api.updateFinancialStatus(body);
    });
  }

  getFinancialStatusUpdated(): boolean {
    return this.financialStatusUpdated;
  }
}
