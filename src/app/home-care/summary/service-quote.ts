import { amountOf } from '../../booking/data/charge-details';
import type { ParsedCharge } from '../../core/flows/charge.types';
import type { HomeCareOffering } from '../data/home-care.types';

type Amount = number | string;

/** What the services of an order cost. */
export interface ServiceQuote {
  /** One amount for one service, else one for each code. */
  patientPayableAmount?: Amount | { code: string; charge: Amount }[] | null;
  charge?: { code: string; chargeStr?: string }[];
  discount?: { code: string; discountApplicable?: string }[];
  disableCoupon?: boolean;
  disablePoints?: boolean;
  parsedCharges?: ParsedCharge[];
}

/** The sum of the services, and for which of them discounts may be asked. */
export interface CartPrice {
  payable: number;
  /** The server's texts for the discount inputs. */
  charge: string;
  discountsOffered: boolean;
}

/**
 * Writes prices and marks into the cart, whose records go into the booking as they are. A service that the quote leaves
 * out keeps its price; a quote that names none is no price.
 */
export function takeQuote(cart: HomeCareOffering[], quote: ServiceQuote): CartPrice | undefined {
  const prices = pricesOf(cart, quote);
  if (!prices) return undefined;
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
    payable: getTotalCost(cart),
    charge: offered.flatMap(({ chargeStr }) => chargeStr || []).join(' | '),
    discountsOffered: offered.length > 0,
  };
}

export function getTotalCost(cart: HomeCareOffering[]): number {
  return cart.reduce((sum, { serviceCost }) => sum + (amountOf(serviceCost) ?? 0), 0);
}

function pricesOf(cart: HomeCareOffering[], { patientPayableAmount: payable }: ServiceQuote) {
  if (Array.isArray(payable)) {
    const known = payable.filter(
      ({ code, charge }) => cart.some((service) => service.code === code) && amountOf(charge) !== undefined,
    );
    return known.length ? new Map(known.map(({ code, charge }) => [code, Number(charge)])) : undefined;
  }
  const amount = amountOf(payable);
  const [only, ...others] = cart;
  return amount === undefined || others.length ? undefined : new Map([[only.code, amount]]);
}

const isEligible = ({ discountApplicable }: HomeCareOffering) => discountApplicable === 'Y';

/** The cart as the server reads it when it works out a discount. */
function discountFields(service: HomeCareOffering) {
  const { code, name, serviceTime, servicetimehm, serviceCost, hcInstructions, discountApplicable, chargeStr } =
    service;
  const details = {
    servicetime: serviceTime,
    servicetimehm,
    servicecost: serviceCost,
    originalcost: serviceCost,
    patientinstruction: hcInstructions,
    discountApplicable,
    chargeStr,
  };
  return { conceptCode: code, conceptName: name, details };
}
