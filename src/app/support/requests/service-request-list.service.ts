import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';

import { expects } from '../../core/http/expects';
import { PlatformApi } from '../../core/http/platform-api';
import { SessionStore } from '../../core/session/session.store';
import { FromnowPipe } from '../../shared/pipes/moment';
import { groupRequests } from './request-groups';
import type { ServiceRequest, ServiceRequestGroup } from './service-request.types';

/** What the account has asked the provider for. Both operations fail when their request does. */
@Injectable({ providedIn: 'root' })
export class ServiceRequestListService {
  private readonly platform = inject(PlatformApi);
  private readonly session = inject(SessionStore);
  private readonly fromnow = inject(FromnowPipe);

  /** The page shows by itself that it loads. */
  getServiceReqList(): Observable<ServiceRequestGroup[]> {
    const body = { personId: this.session.getPersonId(), isBackgroundProcess: true };
    return this.platform
      .ask('/services/list', body, expects.orBare(expects.listOrNone<ServiceRequest>()))
      .pipe(map((rows) => this.groupList(rows)));
  }

  dismissRequest({ reqId }: ServiceRequest): Observable<unknown> {
    const body = { personId: this.session.getPersonId(), requestId: reqId };
    return this.platform.ask('/services/dismissRequest', body, expects.unread());
  }

  groupList(rows: readonly ServiceRequest[]): ServiceRequestGroup[] {
    return groupRequests(rows, (dttm) => this.fromnow.transform(dttm));
  }
}
