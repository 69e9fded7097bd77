import type { AppointmentPage } from '../../booking/data/booking.types';
import type { Appointment } from '../../core/flows/appointment.types';
import { getMoment } from '../../core/util/dates';

/** The appointments under one header. */
export interface ListGroup {
  /** A day ("YYYY-MM-DD") or a month ("YYYY-MM"). */
  date: string;
  /** Of a day near today, which is shown by its name. */
  label?: string;
  list: Appointment[];
}

const NEAR_DAYS = [
  [-1, 'APPTLIST#GROUP#YESTERDAY'],
  [0, 'APPTLIST#GROUP#TODAY'],
  [1, 'APPTLIST#GROUP#TOMORROW'],
] as const;

/** By day, earliest first. `todayAt` gives the date on a facility's clock, on which its appointments' times are. */
export function groupAppointments(list: Appointment[], todayAt: (facilityId?: string) => string): ListGroup[] {
  const groups = new Map<string, ListGroup>();
  const namesAt = new Map<string | undefined, Map<string, string>>();
  for (const appointment of list.toSorted((a, b) => timeOf(a).localeCompare(timeOf(b)))) {
    const { facilityId } = appointment;
    const names = namesAt.get(facilityId) ?? nearDays(todayAt(facilityId));
    namesAt.set(facilityId, names);
    const date = timeOf(appointment).slice(0, 10);
    const label = names.get(date);
    const group = groups.get(label ?? date) ?? { date, label, list: [] };
    group.list.push(appointment);
    groups.set(label ?? date, group);
  }
  return [...groups.values()];
}

/** Adds a page in the server's order; a month that goes on from the page before gets no second header. */
export function appendByMonth(months: ListGroup[], appointments: Appointment[]): ListGroup[] {
  const groups = months.map((group) => ({ ...group, list: [...group.list] }));
  for (const appointment of appointments) {
    const date = timeOf(appointment).slice(0, 7);
    const last = groups.at(-1);
    if (last?.date === date) last.list.push(appointment);
    else groups.push({ date, list: [appointment] });
  }
  return groups;
}

/** Only a full page has another after it. */
export function isLastPage({ appointments, perPage }: AppointmentPage): boolean {
  return !(appointments.length > 0 && appointments.length >= perPage);
}

/** Label keys by date. */
function nearDays(today: string): Map<string, string> {
  return new Map(NEAR_DAYS.map(([days, label]) => [getMoment(today).add(days, 'days').format('YYYY-MM-DD'), label]));
}

function timeOf(appointment: Appointment): string {
  return appointment.appointmentDateTime ?? '';
}
