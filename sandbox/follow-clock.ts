import { MINUTE } from './clock.ts';
import type { StoredAppointment } from './data/appointments.ts';
import { createDemoVisits } from './data/demo-visits.ts';
import type { Sandbox } from './server.ts';
import { statePart, type SandboxState } from './state.ts';

const VISIT = 30 * MINUTE;

/** By id, each appointment as it was left here. One that reads otherwise has been touched. */
const untouched = statePart(
  ({ appointments }) => new Map(appointments.map((one) => [one.appointmentId, JSON.stringify(one)])),
);

/** For a sandbox that runs for hours: the first appointments keep their distance from now until somebody changes them. */
export function followClock({ server, control }: Sandbox): void {
  server.addHook('onRequest', async () => moveOn(control.state));
}

function moveOn(state: SandboxState): void {
  const left = untouched(state);
  const isUntouched = (one: StoredAppointment) => left.get(one.appointmentId) === JSON.stringify(one);
  const movable = state.appointments.filter(isUntouched);
  const placed = state.appointments.filter((one) => !movable.includes(one));

  for (const fresh of createDemoVisits().sort((a, b) => startOf(a) - startOf(b))) {
    const stored = movable.find(({ appointmentId }) => appointmentId === fresh.appointmentId);
    if (!stored) continue;
    stored.appointmentDateTime = fresh.appointmentDateTime;
    // Those at home are days away, each with its own length.
    while (!stored.homeVisit && placed.some((other) => clash(stored, other))) {
      stored.appointmentDateTime = new Date(startOf(stored) + VISIT).toISOString().slice(0, 16).replace('T', ' ');
    }
    placed.push(stored);
    left.set(stored.appointmentId, JSON.stringify(stored));
  }
}

function clash(a: StoredAppointment, b: StoredAppointment): boolean {
  const samePerson = a.patient.personid === b.patient.personid || a.resourceId === b.resourceId;
  return samePerson && a.status === 'BOOKED' && b.status === 'BOOKED' && Math.abs(startOf(a) - startOf(b)) < VISIT;
}

/** The wall time as a number; only good for comparing. */
function startOf({ appointmentDateTime }: StoredAppointment): number {
  return Date.parse(`${appointmentDateTime}Z`);
}
