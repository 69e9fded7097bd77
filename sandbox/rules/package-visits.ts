import type { BookedPackageDetails } from '../../src/app/core/flows/appointment.types.ts';
import { Refusal } from '../api.ts';
import { FRIDAY, weekday } from '../clock.ts';
import type { Account } from '../data/accounts.ts';
import type { StoredAppointment } from '../data/appointments.ts';
import { VAT, withoutVat } from '../data/prices.ts';
import type { SandboxState } from '../state.ts';
import { book, type Registration } from './bookings.ts';
import { money } from './charges.ts';
import { halfHours, isTaken, type Slot } from './schedule.ts';
import { packageOffer, requireUnusedServices, subscribe } from './subscriptions.ts';

/** The body that books a package's visit at a clinic or with a doctor, or pays for it. */
export interface PackageRegistration extends Registration {
  packageDetails: BookedPackageDetails;
  charge?: number | string;
}

/** With a break at noon. */
const TIMES = [...halfHours(8, 12), ...halfHours(13, 16)];

/** The free times of whoever serves packages at a clinic. */
export function packageTimes(state: SandboxState, calendar: Omit<Slot, 'dateTime'>, date: string): string[] {
  if (weekday(date) === FRIDAY) return [];
  return TIMES.filter((time) => !isTaken(state, { ...calendar, dateTime: `${date} ${time}` }));
}

/** What a package costs at a facility, as the records server tells it. */
export function packageCharge(packageCode: string, facilityId: string) {
  const offer = packageOffer(packageCode, facilityId);
  const price = withoutVat(Number(offer?.controls?.discountCharge ?? offer?.controls?.charge));
  if (!price) {
    throw new Refusal(422, 'NO_CHARGE', {
      en: 'This package has no price here. Please call us.',
      ar: 'لا يوجد سعر لهذه الباقة هنا. يرجى الاتصال بنا.',
    });
  }
  const marks = { discountApplicable: 'Y', promoDiscountApplicable: 'Y', pointsDiscountApplicable: 'Y' };
  return {
    patientPayableAmount: money(price * (1 + VAT)),
    charge: [{ code: packageCode, chargeStr: `${packageCode}-PACKAGE` }],
    discount: [{ code: packageCode, ...marks }],
    parsedCharges: [{ baseServiceAmount: money(price), vatAmount: money(price * VAT), vatExemptedAmt: '0' }],
  };
}

export function bookPackageVisit(
  state: SandboxState,
  account: Account,
  registration: PackageRegistration,
): StoredAppointment {
  requireUnusedServices(state, account, registration.packageDetails);
  const visit = book(state, account, registration);
  subscribe(state, visit, registration.packageDetails, registration.charge);
  return visit;
}
