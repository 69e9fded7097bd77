import type { Deposit } from '../../src/app/records/data/records.types.ts';
import type { SandboxCall } from '../api.ts';
import { daysFromNow, wallTime } from '../clock.ts';
import type { Patient } from '../data/accounts.ts';
import { zoneOf } from '../data/facilities.ts';
import { statePart, type SandboxState } from '../state.ts';
import { historyOf } from './history.ts';

interface PaidDeposit {
  uhid: string;
  facilityId: string;
  amount: number;
  date: string;
}

const paid = statePart<PaidDeposit[]>(() => []);
const CARD = { en: 'card', ar: 'البطاقة' };

export function addDeposit(state: SandboxState, patient: Patient, facilityId: string, amount: number): void {
  paid(state).unshift({ uhid: patient.uhid, facilityId, amount, date: wallTime(zoneOf(facilityId)) });
}

/** The latest first. */
export function depositsOf({ state, language }: SandboxCall, patient: Patient, facilityId: string): Deposit[] {
  const earlier = facilityId === patient.facilityid ? (historyOf(patient).deposits ?? []) : [];
  return [
    ...paid(state)
      .filter((one) => one.uhid === patient.uhid && one.facilityId === facilityId)
      .map(({ date, amount }) => ({ date, amount: amount.toFixed(2), paymentMode: CARD[language] })),
    ...earlier.map(([daysAgo, amount, by]) => ({
      date: `${daysFromNow(zoneOf(facilityId), -daysAgo)} 10:00`,
      amount: amount.toFixed(2),
      paymentMode: by[language],
    })),
  ];
}
