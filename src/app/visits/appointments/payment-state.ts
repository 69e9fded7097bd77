import type { Appointment } from '../../core/flows/appointment.types';

export function isPaid({ paymentDetail }: Appointment): boolean {
  return paymentDetail?.status === 'PAID';
}

/** With this setting of the provider, a visit that the app can check in is paid only together with the check-in. */
export function isPayHeldBack(appointment: Appointment, disablePayBeforeCheckinTime: boolean): boolean {
  return (
    disablePayBeforeCheckinTime && appointment.appointmentType !== 'VIDEO' && appointment.checkInAllowed === 'true'
  );
}
