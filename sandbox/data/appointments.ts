import { addDays, daysFromNow, minutesFromNow } from '../clock.ts';
import { createAccounts, type Patient } from './accounts.ts';
import { zoneOf } from './facilities.ts';

/** An appointment as the sandbox keeps it; `wire.ts` tells what the app receives. */
export interface StoredAppointment {
  appointmentId: string;
  personId: string;
  patient: Patient;
  appointmentType: 'HOSPITAL' | 'VIDEO';
  /** "YYYY-MM-DD HH:mm" on the facility's clock. */
  appointmentDateTime: string;
  facilityId: string;
  clinicCode: string;
  resourceId: string;
  status: 'BOOKED' | 'COMPLETED' | 'CANCELLED';
  checkedIn: boolean;
  consultationStatus?: string;
  paid?: { amount: string; transactionId: string };
  forceBookingSlotYN: 'Y' | 'N';
  insuranceApptAprlStatus?: 'PENDING' | 'APPROVED' | 'REJECTED';
  /** Given at check-in. */
  encounterId?: string;
  queueNo?: string;
}

type Details = Partial<StoredAppointment> & Pick<StoredAppointment, 'appointmentDateTime'>;

const PAID = { amount: '115.00', transactionId: 'T1000' };

export function createAppointments(): StoredAppointment[] {
  const [demo, second] = createAccounts();
  if (!demo || !second) return [];
  const [nora, , yousef, modhi] = demo.patients;
  const [fahad] = second.patients;
  if (!nora || !yousef || !modhi || !fahad) return [];

  const zone = zoneOf('10');
  const soon = (minutes: number) => minutesFromNow(zone, minutes);
  const day = (days: number, time: string) => `${daysFromNow(zone, days)} ${time}`;
  let number = 1000;
  const one = (personId: string, patient: Patient, details: Details): StoredAppointment => ({
    appointmentId: `A${++number}`,
    personId,
    patient,
    appointmentType: 'HOSPITAL',
    facilityId: '10',
    clinicCode: 'CL1',
    resourceId: 'D1',
    status: 'BOOKED',
    checkedIn: false,
    forceBookingSlotYN: 'N',
    ...details,
  });
  const ours = (patient: Patient, details: Details) => one(demo.personId, patient, details);

  return [
    ours(yousef, { appointmentDateTime: day(3, '10:30') }),
    ours(nora, { appointmentDateTime: soon(60) }),
    ours(nora, { appointmentDateTime: soon(65), paid: PAID }),
    ours(yousef, { appointmentDateTime: soon(30) }),
    ours(nora, { appointmentDateTime: soon(-10), checkedIn: true, paid: PAID, encounterId: 'E1005', queueNo: '7' }),
    ours(nora, { appointmentDateTime: day(-1, '11:00') }),
    ours(nora, { appointmentDateTime: soon(10), appointmentType: 'VIDEO', paid: PAID }),
    ours(yousef, {
      appointmentDateTime: soon(-10),
      appointmentType: 'VIDEO',
      paid: PAID,
      consultationStatus: 'PAUSE',
    }),
    // More than one page of visits that are over.
    ...Array.from({ length: 13 }, (_, index) =>
      ours(index % 3 === 2 ? modhi : nora, {
        appointmentDateTime: `${addDays(daysFromNow(zone, -9), -17 * index)} 10:30`,
        resourceId: index % 2 ? 'D5' : 'D1',
        status: 'COMPLETED',
        checkedIn: true,
        paid: PAID,
        encounterId: `E${2000 + index}`,
      }),
    ),
    ours(nora, { appointmentDateTime: day(-20, '17:00'), status: 'CANCELLED' }),
    ours(yousef, { appointmentDateTime: day(5, '16:30'), resourceId: 'D6', status: 'CANCELLED' }),
    one(second.personId, fahad, { appointmentDateTime: day(2, '09:30'), resourceId: 'D5' }),
    one(second.personId, fahad, { appointmentDateTime: day(-30, '09:00'), status: 'COMPLETED', checkedIn: true }),
  ];
}
