import { randomUUID } from 'node:crypto';

import { Refusal, whole } from '../api.ts';
import type { Account } from '../data/accounts.ts';
import { createIdentities, type Identity } from '../data/identities.ts';
import { statePart, type Fields, type SandboxState } from '../state.ts';
import { requireCode } from './accounts.ts';

/** Rules of the external identity provider. */

export const identities = statePart(createIdentities);

export const userName = ({ personId }: Account): string => `voran-${personId.toLowerCase()}`;

/** One sign-in at the provider, which each of its tokens names: "refresh-P1001-5f0c2a9e". */
export interface Grant {
  account: Account;
  id: string;
}

/** Only ended grants are kept, so that a saved login outlasts the sandbox's restart. */
export const endedGrants = statePart(() => new Set<string>());

export const newGrant = (account: Account): Grant => ({ account, id: randomUUID().slice(0, 8) });
export const tokenOf = ({ account, id }: Grant, kind: 'access' | 'refresh' | 'id'): string =>
  `${kind}-${account.personId}-${id}`;

export function grantOf(state: SandboxState, token: unknown, ...kinds: string[]): Grant | undefined {
  const [kind, personId, id] = String(token).split('-');
  const account = state.accounts.find((other) => other.personId === personId);
  return account && kinds.includes(kind) && !endedGrants(state).has(id) ? { account, id } : undefined;
}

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
  isClosed?: boolean;
}

/** By `txId`. */
const transactions = statePart(() => new Map<string, Transaction>());

export function openTransaction(state: SandboxState, purpose: Purpose, subject: Fields): string {
  const txId = `TX${state.nextNumber()}`;
  transactions(state).set(txId, { purpose, subject });
  return txId;
}

/** Ends the transaction and gives its subject. A resend may follow an ended one: its answer can have been lost. */
export function closeTransaction(
  state: SandboxState,
  purpose: Purpose,
  txId: unknown,
  { resend = false } = {},
): Fields {
  const transaction = transactions(state).get(String(txId));
  if (transaction?.purpose !== purpose || (transaction.isClosed && !resend)) {
    throw new Refusal(400, 'OTP_EXPIRED', {
      en: 'This OTP is no longer valid. Ask for a new one.',
      ar: 'انتهت صلاحية رمز التحقق. اطلب رمزًا جديدًا.',
    });
  }
  transaction.isClosed = true;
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
