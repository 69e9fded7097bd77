import type { AppConfiguration } from '../src/app/core/settings/configuration.types.ts';
import { createAccounts, type Account, type Patient } from './data/accounts.ts';
import { createAppointments, type StoredAppointment } from './data/appointments.ts';
import { createConfiguration } from './data/configuration.ts';
import type { Hold } from './rules/schedule.ts';
import type { Transaction } from './rules/payments.ts';

type Fields = Record<string, unknown>;

/** Everything that a request can change. Made anew at the start and at each reset. */
export interface SandboxState {
  /** Body of the master data's "configuration"; `POST /sandbox/settings` changes it. */
  configuration: AppConfiguration & Fields;
  /** Laid over the other bodies of master data, by type; `POST /sandbox/master-data` changes it. */
  masterData: Fields;
  accounts: Account[];
  appointments: StoredAppointment[];
  holds: Map<string, Hold>;
  transactions: Map<string, Transaction>;
  /** By person id. */
  preferences: Map<string, Fields>;
  /** By device id; `personId` is there once somebody has signed in on it. */
  devices: Map<string, Fields & { deviceUuid: string; personId?: string }>;
  ratings: Fields[];
  /** Filled feedback and other forms, as the app sent them. */
  forms: Fields[];
  /** Gives each new record its number. */
  nextNumber(): number;
}

export function createState(): SandboxState {
  let number = 5000;
  return {
    configuration: createConfiguration(),
    masterData: {},
    accounts: createAccounts(),
    appointments: createAppointments(),
    holds: new Map(),
    transactions: new Map(),
    preferences: new Map(),
    devices: new Map(),
    ratings: [],
    forms: [],
    nextNumber: () => ++number,
  };
}

export function findPatient(account: Account, uhid: unknown): Patient | undefined {
  return account.patients.find((patient) => patient.uhid === uhid);
}
