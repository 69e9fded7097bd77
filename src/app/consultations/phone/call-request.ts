import type { ServiceRequestParams } from '../../visits/appointments/booking.types';
import type { LinkedPatient } from '../../core/session/session.types';
import { type CallConcept, type CallOffer, chargeOf, isPayableOnline } from './call-offers';

/** What the patient has chosen. */
export interface CallRequest {
  concept: CallConcept;
  offer: CallOffer;
  patient: LinkedPatient;
  /** "YYYY-MM-DD"; none when no day is offered. */
  date?: string;
  notes: string;
}

/** Who asks, and what things are called in his language. */
export interface CallSender {
  personId: string | null;
  mobile?: string;
  email?: string;
  locale: string;
  conceptName?: string;
  facilityName?: string;
  /** How the clinic is told. */
  notify?: unknown;
}

export function generatedParams(
  { offer, patient, date, notes }: CallRequest,
  sender: CallSender,
  isPaid: boolean,
): ServiceRequestParams {
  const isPayable = isPayableOnline(offer);
  return {
    payment: isPayable && isPaid,
    description: sender.conceptName || undefined,
    personId: sender.personId,
    mobile: sender.mobile,
    email: sender.email,
    preferredDate: date,
    facilityName: sender.facilityName || undefined,
    charge: isPayable ? chargeOf(offer) : null,
    chargeCurrency: isPayable ? offer.controls?.chargeCurrency : null,
    patientName: patient.personname,
    patientId: patient.uhid,
    notify: sender.notify,
    locale: sender.locale,
    directiveName: sender.conceptName || undefined,
    packComment: notes || undefined,
  };
}
