import { amountOf, quotedPrices } from '../../visits/price/charge-details';
import type { ServiceChargeQuote } from '../../core/flows/charge.types';
import { discountFields } from '../data/discount-fields';
import { type HomeCareOffering, totalCost } from '../../visits/appointments/offering';

/** The sum of the services, and for which of them discounts may be asked. */
export interface HomeCareCartPrice {
  payable: number;
  /** The server's texts for the discount inputs. */
  charge: string | null;
  discountsOffered: boolean;
  /** What discounts are asked for: the whole cart, or nothing where no service takes any. */
  selectedServices: HomeCareOffering[];
}

/**
 * Writes prices and marks into the cart, whose records go into the booking as they are. A service that the quote leaves
 * out keeps its price; nothing when one has none, or the quote names none.
 */
export function takeQuote(cart: HomeCareOffering[], quote: ServiceChargeQuote): HomeCareCartPrice | undefined {
  const prices = quotedPrices(
    quote,
    cart.map(({ code }) => code),
  );
  const isPriced = ({ code, serviceCost }: HomeCareOffering) => amountOf(prices.get(code) ?? serviceCost) !== undefined;
  if (!prices.size || !cart.every(isPriced)) return undefined;
  if (quote.discount?.length) {
    const eligible = quote.discount.filter((row) => row.discountApplicable === 'Y').map(({ code }) => code);
    for (const service of cart) {
      service.chargeStr = quote.charge?.find(({ code }) => code === service.code)?.chargeStr ?? '';
      service.discountApplicable = eligible.includes(service.code) ? 'Y' : 'N';
    }
    if (cart.some(isEligible)) for (const service of cart) Object.assign(service, discountFields(service));
  }
  for (const service of cart) service.serviceCost = prices.get(service.code) ?? service.serviceCost;
  const offered = cart.filter(isEligible);
  return {
    payable: totalCost(cart),
    charge: offered.length ? offered.flatMap(({ chargeStr }) => chargeStr || []).join(' | ') : null,
    discountsOffered: offered.length > 0,
    selectedServices: offered.length ? cart : [],
  };
}

const isEligible = ({ discountApplicable }: HomeCareOffering) => discountApplicable === 'Y';
