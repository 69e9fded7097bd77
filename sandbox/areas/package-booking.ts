import type { SandboxApi } from '../api.ts';
import { keepRequest } from '../rules/service-requests.ts';
import { packageCharge } from '../rules/package-visits.ts';

/** What a health package costs, and the request for one. It is booked as an appointment: `appointments.ts`. */
export function packageBooking(api: SandboxApi): void {
  api.records('/schedules/getchargeforpackage', ({ body }) => packageCharge(body.orderCatalogCode, body.facilityId));

  api.platform('/services/request', ({ state, account, body }) => ({
    reqId: { request_id: keepRequest(state, account, body).requestId },
  }));
}
