import { checkTimeExpiry } from '../../core/util/dates';
import type { PackageControls, PackageFacilityOffer } from './packages.types';

const EVERYWHERE = '*ALL';

type Offers = readonly PackageFacilityOffer[] | null | undefined;

/** "*ALL" spelt out: a copy of it for each facility without an offer of its own, after those that have one. */
export function expandOffers(offers: Offers, facilities: readonly { facilityId: string }[]): PackageFacilityOffer[] {
  const own = (offers ?? []).filter(({ facilityId }) => facilityId !== EVERYWHERE);
  const general = offers?.find(({ facilityId }) => facilityId === EVERYWHERE);
  if (!general) return own;
  const named = new Set(own.map(({ facilityId }) => facilityId));
  const others = facilities.filter(({ facilityId }) => !named.has(facilityId));
  return [...own, ...others.map(({ facilityId }) => ({ ...structuredClone(general), facilityId }))];
}

/** The facility's own offer, else the first. The offers must be without "*ALL", as `expandOffers` makes them. */
export function offerAt(offers: Offers, facilityId?: string): PackageFacilityOffer | undefined {
  return offers?.find((offer) => offer.facilityId === facilityId) ?? offers?.[0];
}

/** Whether the offer can still be opened; one without an end can't. */
export function isOpenOffer(offer: PackageFacilityOffer | undefined): boolean {
  return !!offer?.expires && checkTimeExpiry(offer.expires);
}

export interface Price {
  amount?: number | string;
  /** Before a discount; it is struck through. */
  former?: number | string;
}

export function priceOf(
  offer: { facilityId: string; controls?: Pick<PackageControls, 'charge' | 'discountCharge'> } | undefined,
): Price {
  const { charge, discountCharge } = offer?.controls ?? {};
  return Number(discountCharge) ? { amount: discountCharge, former: charge } : { amount: charge };
}

/** What the package costs at a facility: some ask more than others. */
export function priceAt(offers: Offers, facilityId: string): Price {
  const at = (id: string) => offers?.find((offer) => offer.facilityId === id);
  return priceOf(at(facilityId) ?? at(EVERYWHERE));
}
