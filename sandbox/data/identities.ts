import { yearsAgo } from '../clock.ts';
import { DEMO_PASSWORD, WEAK_PASSWORD } from './demo-account.ts';

/** What the external identity provider keeps of an account, beside its number and e-mail address. */
export interface Identity {
  password: string;
  firstname: string;
  lastname: string;
  gender?: string;
  birth_date?: string;
  language: string;
  marketingConsent: boolean;
  mandatoryConsent: boolean;
  /** The trusted devices, joined by "|". Without the field every device is trusted. */
  deviceID?: string;
}

/** By person id. */
export function createIdentities(): Map<string, Identity> {
  const usual = { password: DEMO_PASSWORD, language: 'en', marketingConsent: true, mandatoryConsent: true };
  const person = (firstname: string, lastname: string, gender: string, birth_date: string) => ({
    ...usual,
    firstname,
    lastname,
    gender,
    birth_date,
  });
  return new Map<string, Identity>([
    ['P1001', { ...person('Nora', 'Alharbi', 'female', yearsAgo(34, '01-08')), marketingConsent: false }],
    ['P2001', { ...person('Fahad', 'Alotaibi', 'male', yearsAgo(45, '01-23')), deviceID: 'old-phone' }],
    ['P6001', person('Huda', 'Alanazi', 'female', yearsAgo(52, '02-02'))],
    ['P7001', { ...person('Lina', 'Alshehri', 'female', yearsAgo(27, '01-30')), password: WEAK_PASSWORD }],
  ]);
}
