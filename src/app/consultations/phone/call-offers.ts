import { type WeekdayFlags, isOpenOn } from '../../discovery/data/open-weekdays';
import { DATE_FORMAT_ISO } from '../../core/constants/codes';
import type { Directive, DirectiveConcept, LocalizedText, Zone } from '../../core/master/master.types';
import { writtenAmount } from '../../core/util/amounts';
import { instantIn, wallTimeIn } from '../../core/util/dates';
import { priceOf } from '../../packages/data/offers';

/** One thing that clinics call patients for. */
export interface CallConcept extends DirectiveConcept {
  name?: LocalizedText;
  detail?: { locale: string; description?: string }[];
  facilities?: CallOffer[];
}

/** A clinic that calls patients for a concept, and its terms. */
export interface CallOffer {
  facilityId: string;
  /** Between these two dates the clinic offers it; without an end it doesn't. */
  starts?: string;
  expires?: string;
  controls?: {
    charge?: number | string;
    /** Is paid in place of `charge`. */
    discountCharge?: number | string;
    chargeCurrency?: string;
    payableOnline?: unknown;
    daysAvailable?: WeekdayFlags;
    /** Counts from today. */
    maxRequestDaysAhead?: number | string;
  };
}

export interface CallDirective extends Directive {
  concepts?: CallConcept[];
  facilities?: { facilityId: string; controls?: { notification?: unknown } }[];
}

export function isOffered({ expires }: CallOffer, zone: Zone): boolean {
  return !!expires && instantIn(zone, Date.now()).isBefore(wallTimeIn(zone, expires));
}

export function isPayableOnline({ controls = {} }: CallOffer): boolean {
  return !!controls.payableOnline && controls.payableOnline !== 'false';
}

/** A price in another currency than the app's own, as the clinic writes it. A clinic that names none means the app's. */
export function foreignPrice(offer: CallOffer, ownCurrency: string): string | undefined {
  const { chargeCurrency: currency } = offer.controls ?? {};
  const { amount } = priceOf(offer);
  return currency && currency !== ownCurrency && amount ? `${currency} ${writtenAmount(amount)}` : undefined;
}

/** The days that can be asked for, "YYYY-MM-DD" by the clinic's clock. */
export function getActiveDates(offer: CallOffer, zone: Zone): string[] {
  const { daysAvailable, maxRequestDaysAhead } = offer.controls ?? {};
  const now = instantIn(zone, Date.now());
  return Array.from({ length: Number(maxRequestDaysAhead) || 0 }, (_, ahead) => now.clone().add(ahead, 'days'))
    .filter((day) => isOpenOn(day, daysAvailable))
    .filter((day) => !offer.starts || day.isAfter(wallTimeIn(zone, offer.starts)))
    .filter((day) => !!offer.expires && day.isBefore(wallTimeIn(zone, offer.expires)))
    .map((day) => day.format(DATE_FORMAT_ISO));
}
