import { Injectable } from '@angular/core';

import { FreeTimes } from '../../visits/times/free-times';
import { type ServiceOrder, totalEstimatedTime } from './service-order';

/** When there is time for all services in one piece. It stays while the patient looks at the price. */
@Injectable()
export class ServiceTimes extends FreeTimes {
  begin(order: ServiceOrder): void {
    const { clinicCode, resourceId: practitionerId, resourceType } = order.calendar!;
    const { facilityId } = order.selectedFacility;
    const query = { facilityId, practitionerId, clinicCode, resourceType };
    this.sought.set({ query, needed: totalEstimatedTime(order) });
    this.show();
  }
}
