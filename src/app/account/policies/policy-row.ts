import type { BillingGroupEntry } from '../../visits/appointments/booking.types';
import type { LinkedPatient } from '../../core/session/session.types';

/** A patient of the list of policies; his own page gets a copy. */
export interface PolicyPatientRow {
  title?: string;
  /** The relationship, as it is shown. */
  summary: string;
  imageUrl?: string;
  uhid: string;
  facilityId?: string;
  actualData: LinkedPatient;
  /** His billing groups, once the server has named them. */
  insuranceDetails?: BillingGroupEntry[];
}
