import type { AppConfiguration } from '../src/app/core/settings/configuration.types.ts';
import { createAccounts, type Account, type Patient } from './data/accounts.ts';
import type { StoredAppointment } from './data/appointments.ts';
import { createConfiguration } from './data/configuration.ts';
import { createDemoVisits } from './data/demo-visits.ts';
import { createHospitalPatients, type HospitalPatient } from './data/hospital-patients.ts';
import type { Language } from './text.ts';

export type Fields = Record<string, unknown>;

/** What all areas share. Made anew at the start and at each reset; what one area keeps is a `statePart`. */
export interface SandboxState {
  /** Body of the master data's "configuration"; `POST /sandbox/settings` changes it. */
  configuration: AppConfiguration & Fields;
  /** Laid over the other bodies of master data, by type; `POST /sandbox/master-data` changes it. */
  masterData: Fields;
  accounts: Account[];
  /** Records that the hospitals hold beside those of the accounts' families. */
  hospitalPatients: HospitalPatient[];
  appointments: StoredAppointment[];
  /** In which the app has last asked. */
  language: Language;
  /** Gives each new record its number. */
  nextNumber(): number;
}

export function createState(): SandboxState {
  let number = 5000;
  return {
    configuration: createConfiguration(),
    masterData: {},
    accounts: createAccounts(),
    hospitalPatients: createHospitalPatients(),
    appointments: createDemoVisits(),
    language: 'en',
    nextNumber: () => ++number,
  };
}

/**
 * An area's own part of the state, made on first use and anew after a reset:
 * `const ratings = statePart<Fields[]>(() => [])`, and in a handler `ratings(state).push(…)`.
 */
export function statePart<T extends object>(create: (state: SandboxState) => T): (state: SandboxState) => T {
  const parts = new WeakMap<SandboxState, T>();
  return (state) => {
    const part = parts.get(state) ?? create(state);
    parts.set(state, part);
    return part;
  };
}

export function findPatient(account: Account, uhid: unknown): Patient | undefined {
  return account.patients.find((patient) => patient.uhid === uhid);
}
