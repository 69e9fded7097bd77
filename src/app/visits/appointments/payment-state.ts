import type { Appointment } from '../../core/flows/appointment.types';

export function isPaid({ paymentDetail }: Appointment): boolean {
  return paymentDetail?.status === 'PAID';
}
