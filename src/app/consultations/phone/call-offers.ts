import { type WeekdayFlags, isOpenOn } from '../../discovery/data/open-weekdays';
import { DATE_FORMAT_ISO } from '../../core/constants/codes';
import type { Directive, DirectiveConcept, LocalizedText, Zone } from '../../core/master/master.types';
import { instantIn, wallTimeIn } from '../../core/util/dates';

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
    /** Is paid in place of `charge`, which is shown. */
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

/** What is paid for the call. */
export function chargeOf({ controls = {} }: CallOffer): number | string | undefined {
  return Number(controls.discountCharge) ? controls.discountCharge : controls.charge;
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
