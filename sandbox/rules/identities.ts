import { Refusal, whole } from '../api.ts';
import type { Account } from '../data/accounts.ts';
import { createIdentities, type Identity } from '../data/identities.ts';
import { statePart, type Fields, type SandboxState } from '../state.ts';
import { requireCode } from './accounts.ts';

/** Rules of the external identity provider. */

export const identities = statePart(createIdentities);

export const userName = ({ personId }: Account): string => `voran-${personId.toLowerCase()}`;
export const refreshToken = ({ personId }: Account): string => `refresh-${personId}`;
export const idToken = ({ personId }: Account): string => `id-${personId}`;
export const newAccessToken = (state: SandboxState, { personId }: Account): string =>
  `access-${personId}-${state.nextNumber()}`;
export const isAccessToken = ({ personId }: Account, token: unknown): boolean =>
  String(token).startsWith(`access-${personId}-`);

/** An account of the platform gets one, without a password, when it first comes here. */
export function identityOf(state: SandboxState, account: Account): Identity {
  const [firstname = '', ...rest] = account.name.en.split(' ');
  const identity = identities(state).get(account.personId) ?? {
    password: '',
    firstname,
    lastname: rest.join(' '),
    language: 'en',
    marketingConsent: false,
    mandatoryConsent: true,
  };
  identities(state).set(account.personId, identity);
  return identity;
}

/** The profile as the app receives it. */
export function profileRecord(state: SandboxState, account: Account) {
  const { password: _, ...profile } = identityOf(state, account);
  return { ...profile, username: userName(account), personId: account.personId, email: account.emailId };
}

export function accountOfEmail(state: SandboxState, email: unknown): Account | undefined {
  return state.accounts.find(({ emailId }) => emailId && emailId.toLowerCase() === String(email).toLowerCase());
}

/** What a code is for. A "PASSWORD" is no code but the leave, after one, to set a new password. */
export type Purpose = 'SIGNIN' | 'SIGNUP' | 'RESET' | 'PASSWORD' | 'MOBILE' | 'EMAIL';

interface Transaction {
  purpose: Purpose;
  /** Whom or what the code is about. */
  subject: Fields;
}

/** By `txId`. */
const transactions = statePart(() => new Map<string, Transaction>());

export function openTransaction(state: SandboxState, purpose: Purpose, subject: Fields): string {
  const txId = `TX${state.nextNumber()}`;
  transactions(state).set(txId, { purpose, subject });
  return txId;
}

/** Ends the transaction and gives its subject. */
export function closeTransaction(state: SandboxState, purpose: Purpose, txId: unknown): Fields {
  const transaction = transactions(state).get(String(txId));
  if (transaction?.purpose !== purpose) {
    throw new Refusal(400, 'OTP_EXPIRED', {
      en: 'This OTP is no longer valid. Ask for a new one.',
      ar: 'انتهت صلاحية رمز التحقق. اطلب رمزًا جديدًا.',
    });
  }
  transactions(state).delete(String(txId));
  return transaction.subject;
}

export function sendCode(state: SandboxState, purpose: Purpose, subject: Fields, more: Fields = {}) {
  const txId = openTransaction(state, purpose, subject);
  return whole({ status: 'SUCCESS', txId, resendOtpTimeoutLimit: 30, retryOtpCount: 3, ...more });
}

/** A code counts once, and only with its `txId`. A wrong one leaves the transaction open. */
export function takeCode(state: SandboxState, purpose: Purpose, { otp, txId }: Fields): Fields {
  requireCode(otp);
  return closeTransaction(state, purpose, txId);
}
