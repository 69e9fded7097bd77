import { amountOf, quotedPrices, sumOf } from '../../visits/price/charge-details';
import type { ServiceChargeQuote } from '../../core/flows/charge.types';
import type { LocalizedText } from '../../core/master/master.types';
import type { ExpressPractitioner } from './express.types';

type Amount = number | string;

/** What an express clinic does, and who does it. */
export interface ExpressClinicInfo {
  details?: ExpressClinicService[];
  practDetails?: ExpressPractitioner[];
}

export interface ExpressClinicService {
  conceptCode: string;
  conceptName?: string;
  directiveCode?: string;
  directiveName?: string;
  details: {
    servicetime?: Amount;
    /** "H": the time is in hours; else in minutes. */
    servicetimehm?: string;
    servicecost?: Amount;
    /** Before the clinic's own reduction. */
    originalcost?: Amount;
    localNames?: { names?: LocalizedText };
    // Only in a quote.
    discountApplicable?: 'Y' | 'N';
    chargeStr?: string;
  };
  selected?: boolean;
}

/** The chosen services as a quote has priced them. */
export interface ExpressQuote {
  services: ExpressClinicService[];
  /** The server's texts for the discount inputs. */
  charge: string;
}

export function minutesOf({ details: { servicetime, servicetimehm } }: ExpressClinicService): number {
  return (amountOf(servicetime) ?? 0) * (servicetimehm === 'H' ? 60 : 1);
}

/** A visit takes no longer than `longest`, where that is given. */
export function totalMinutes(services: readonly ExpressClinicService[], longest = Infinity): number {
  const sum = services.reduce((total, service) => total + minutesOf(service), 0);
  return Math.min(sum, longest);
}

export function totalCost(services: readonly ExpressClinicService[]): number {
  return sumOf(services, ({ details }) => details.servicecost);
}

/**
 * Copies with the quoted prices: the next quote begins with the clinic's own. A service that the quote leaves out keeps
 * its price; nothing when one has none.
 */
export function takeQuote(
  chosen: readonly ExpressClinicService[],
  quote: ServiceChargeQuote,
): ExpressQuote | undefined {
  const prices = quotedPrices(
    quote,
    chosen.map(({ conceptCode }) => conceptCode),
  );
  const services = chosen.map((service) => ({
    ...service,
    selected: true,
    details: {
      ...service.details,
      ...marksOf(service, quote),
      servicecost: prices.get(service.conceptCode) ?? service.details.servicecost,
    },
  }));
  const isPriced = prices.size && services.every(({ details }) => amountOf(details.servicecost) !== undefined);
  if (!isPriced) return undefined;
  return { services, charge: services.flatMap(({ details }) => details.chargeStr || []).join('|') };
}

function marksOf({ conceptCode }: ExpressClinicService, { discount, charge }: ServiceChargeQuote) {
  if (!discount?.length) return {};
  const isEligible = discount.some(
    ({ code, discountApplicable }) => code === conceptCode && discountApplicable === 'Y',
  );
  return {
    discountApplicable: isEligible ? ('Y' as const) : ('N' as const),
    chargeStr: charge?.find(({ code }) => code === conceptCode)?.chargeStr ?? '',
  };
}
