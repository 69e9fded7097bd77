import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';

import { expects } from '../http/expects';
import { PlatformApi } from '../http/platform-api';

/** Lists that the server keeps by domain, some of them for each facility. */
@Injectable({ providedIn: 'root' })
export class DomainCodesService {
  private readonly api = inject(PlatformApi);

  /** `background`: without the spinner. */
  getMasterLinkedData<Entry>(
    domain: string,
    searchStr?: string,
    facilityId?: string,
    background = false,
  ): Observable<Entry[]> {
    const body = {
      domain,
      ...(searchStr && { searchStr }),
      ...(facilityId && { facilityId }),
      ...(background && { isBackgroundProcess: true }),
    };
    return this.api.ask('/catalogs/getDomainCodes', body, expects.orBare(expects.listOrNone<Entry>()));
  }
}
