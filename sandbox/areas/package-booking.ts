import type { SandboxApi } from '../api.ts';
import { packageCharge } from '../rules/package-visits.ts';

/** What a health package costs. It is booked as an appointment: `appointments.ts`. */
export function packageBooking(api: SandboxApi): void {
  api.records('/schedules/getchargeforpackage', ({ body }) => packageCharge(body.orderCatalogCode, body.facilityId));
}
