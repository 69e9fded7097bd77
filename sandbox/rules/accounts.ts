import { Refusal, notFound, type SandboxCall, type SignedInCall } from '../api.ts';
import { wallTime, yearsAgo } from '../clock.ts';
import { ONE_TIME_CODE, type Account, type Patient } from '../data/accounts.ts';
import { findPatient, type SandboxState } from '../state.ts';
import type { Text } from '../text.ts';

export function isChild(patient?: Patient): boolean {
  return Boolean(patient && patient.dob > yearsAgo(18, wallTime('UTC').slice(5, 10)));
}

/** A number as a request names it. */
export interface NamedNumber {
  countryCode?: unknown;
  mobile?: unknown;
}

/** A number counts with or without its leading zero. */
export const plainMobile = (mobile: unknown): string => String(mobile ?? '').replace(/^0/, '');

export function accountOfNumber(state: SandboxState, { countryCode, mobile }: NamedNumber): Account | undefined {
  return state.accounts.find(
    (account) => account.mobile === plainMobile(mobile) && account.countryCode === String(countryCode),
  );
}

export function requireFreeNumber(state: SandboxState, number: NamedNumber): void {
  if (!plainMobile(number.mobile) || !number.countryCode) throw missingFields();
  if (!accountOfNumber(state, number)) return;
  throw new Refusal(422, 'NUMBER_TAKEN', {
    en: 'This number has an account already.',
    ar: 'لهذا الرقم حساب مسجّل بالفعل.',
  });
}

export function changeNumber(state: SandboxState, account: Account, number: NamedNumber): void {
  requireFreeNumber(state, number);
  account.countryCode = String(number.countryCode);
  account.mobile = plainMobile(number.mobile);
}

/** An account without patients. Without a `pin` only the external provider lets it in. */
export function openAccount(
  state: SandboxState,
  number: NamedNumber,
  name: string,
  emailId: string,
  pin = '',
): Account {
  requireFreeNumber(state, number);
  const account: Account = {
    personId: `P9${state.nextNumber()}`,
    countryCode: String(number.countryCode),
    mobile: plainMobile(number.mobile),
    pin,
    name: { en: name, ar: name },
    emailId,
    patients: [],
    savedCards: [],
  };
  state.accounts.push(account);
  return account;
}

/** The demo's people keep their name in the other language for as long as they don't change it. */
export function rename(account: Account, name: string): void {
  if (!Object.values(account.name).includes(name)) account.name = { en: name, ar: name };
}

/** One of the account's own. */
export function requirePatient({ account }: SignedInCall, uhid: unknown): Patient {
  const patient = findPatient(account, uhid);
  if (!patient) throw notFound({ en: 'Patient', ar: 'المريض' });
  return patient;
}

export function requireFields({ body }: Pick<SandboxCall, 'body'>, ...fields: string[]): void {
  if (fields.some((field) => !body?.[field])) throw missingFields();
}

export function requireCode(code: unknown): void {
  if (String(code) === ONE_TIME_CODE) return;
  throw new Refusal(400, 'INVALID_OTP', {
    en: 'This OTP is not right. Check it and try again.',
    ar: 'رمز التحقق غير صحيح. راجعه وحاول مرة أخرى.',
  });
}

/** Only for whoever has proved that the number is theirs, or at a provider that tells it anyway. */
export const NO_ACCOUNT: Text = { en: 'This number has no account.', ar: 'لا يوجد حساب لهذا الرقم.' };

export function wrongLogin(httpStatus: number): Refusal {
  return new Refusal(httpStatus, 'INVALID_CREDENTIALS', {
    en: 'The mobile number or the password is not right.',
    ar: 'رقم الجوال أو كلمة المرور غير صحيحة.',
  });
}

export function wrongCurrentSecret(): Refusal {
  return new Refusal(400, 'INVALID_CREDENTIALS', {
    en: 'Your current password is not right.',
    ar: 'كلمة المرور الحالية غير صحيحة.',
  });
}

function missingFields(): Refusal {
  return new Refusal(400, 'MISSING_FIELDS', { en: 'Some details are missing.', ar: 'بعض البيانات ناقصة.' });
}
