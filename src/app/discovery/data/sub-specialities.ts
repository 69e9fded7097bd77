import { Injectable, inject } from '@angular/core';

import { expects } from '../../core/http/expects';
import { PlatformApi } from '../../core/http/platform-api';
import type { MasterCode } from '../../core/master/master.types';

/** The names of sub-specialities, for the doctors' pages. Home asks for them, once in each run. */
@Injectable({ providedIn: 'root' })
export class SubSpecialities {
  private readonly api = inject(PlatformApi);

  private codes: MasterCode[] | undefined;

  load(): void {
    if (this.codes) return;
    const body = { domain: 'SUBSPECS', isBackgroundProcess: true };
    this.api
      .ask('/masters/listCodes', body, expects.list<MasterCode>())
      .subscribe({ next: (codes) => (this.codes = codes), error: () => undefined });
  }

  /** Those of one doctor. */
  of(own: readonly string[] = []): MasterCode[] {
    return (this.codes ?? []).filter(({ code }) => own.includes(code));
  }
}
