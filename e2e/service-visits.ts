import type { OrderedConcept } from '../src/app/core/flows/appointment.types.ts';
import { minutesFromNow } from '../sandbox/clock.ts';
import type { SandboxControl } from '../sandbox/control.ts';
import type { StoredAppointment, StoredServices } from '../sandbox/data/appointments.ts';
import { zoneOf } from '../sandbox/data/facilities.ts';

type Details = Partial<StoredAppointment> & { appointmentId: string };

const concept = (code: string, desc: string, serviceCost: number): OrderedConcept => ({
  code,
  desc,
  serviceCost,
  serviceTime: 15,
  serviceHm: 'M',
});

const order = (directiveCode: string, directiveDesc: string, ...concepts: OrderedConcept[]) => ({
  directiveCode,
  directiveDesc,
  concepts,
});

const BLOOD_TESTS = order(
  'LB',
  'Laboratory tests',
  concept('CBC', 'Blood count', 69),
  concept('A1C', 'Long-term sugar (HbA1c)', 103.5),
);
const CHEST = order('RD', 'X-ray and ultrasound', concept('XCHEST', 'Chest X-ray', 138));

/** Nora's tests, which she has ordered at a clinic herself. */
export function addClinicService(sandbox: SandboxControl): string {
  const services: StoredServices = { kind: 'ADDITIONAL', servicesToOrder: [BLOOD_TESTS], amount: '172.50' };
  const paid = { amount: '172.50', transactionId: 'T1101' };
  const clinic = { clinicCode: 'SVLAB', resourceId: 'SVLABR' };
  return add(sandbox, 26 * 60, { appointmentId: 'A1101', ...clinic, services, paid });
}

/** What her doctor has recommended: two tests and an X-ray. */
export function addRecommendedServices(sandbox: SandboxControl): string {
  const services: StoredServices = {
    kind: 'RECOMMENDED',
    servicesToOrder: [BLOOD_TESTS, CHEST],
    amount: '310.50',
    encounterId: 'E1102',
    doctor: 'D1',
  };
  const paid = { amount: '310.50', transactionId: 'T1102' };
  return add(sandbox, 27 * 60, { appointmentId: 'A1102', clinicCode: 'SVLAB', resourceId: 'SVLABR', services, paid });
}

/** Her visit to an express clinic, to be paid later. */
export function addExpressVisit(sandbox: SandboxControl, hours = 1): string {
  const servicesToOrder = [order('EXC', 'Doctor’s visit', concept('EXGP', 'Doctor’s visit', 92))];
  const services: StoredServices = { kind: 'EXPRESS', servicesToOrder, amount: '92.00' };
  const clinic = { appointmentType: 'CLINIC', clinicCode: 'EXP1', resourceId: 'X1' } as const;
  return add(sandbox, hours * 60, { appointmentId: 'A1103', ...clinic, services });
}

/** Her consultation with a doctor who has accepted at once; she has been in the room. */
export function addConsultNow(sandbox: SandboxControl): string {
  const paid = { amount: '92.00', transactionId: 'T1104' };
  return add(sandbox, -2, {
    appointmentId: 'A1104',
    appointmentType: 'VIDEO',
    resourceId: 'D1',
    isOnspot: true,
    consultationStatus: 'STARTED',
    paid,
  });
}

/** Like her visit A1003. */
function add(sandbox: SandboxControl, minutes: number, details: Details): string {
  const { paid: _, ...visit } = sandbox.appointment('A1003');
  const appointmentDateTime = minutesFromNow(zoneOf('10'), minutes);
  sandbox.state.appointments.push({ ...visit, appointmentDateTime, ...details });
  return details.appointmentId;
}
