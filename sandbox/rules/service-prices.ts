import { findClinicOffering } from '../data/clinic-services.ts';
import { EXPRESS_SERVICES } from '../data/express-clinics.ts';
import { findOffering } from '../data/home-care/offerings.ts';
import { VAT, withoutVat } from '../data/prices.ts';
import { money } from './charges.ts';

/** Without VAT, wherever the service is given. */
function priceOf(code: string): number | undefined {
  const express = EXPRESS_SERVICES[code]?.price;
  return findOffering(code)?.price ?? findClinicOffering(code)?.price ?? (express && withoutVat(express));
}

/** What services cost, joined by ",": one has one price, several have a list. */
export function serviceQuote(codes: unknown) {
  const priced = String(codes ?? '')
    .split(',')
    .flatMap((code) => {
      const price = priceOf(code);
      return price === undefined ? [] : { code, price };
    });
  const charges = priced.map(({ code, price }) => ({ code, charge: money(price * (1 + VAT)) }));
  return {
    patientPayableAmount: charges.length === 1 ? charges[0]?.charge : charges,
    charge: priced.map(({ code }) => ({ code, chargeStr: `${code}-SERVICE` })),
    discount: priced.map(({ code }) => ({ code, discountApplicable: 'Y' })),
    parsedCharges: priced.map(({ price }) => ({
      baseServiceAmount: money(price),
      vatAmount: money(price * VAT),
      vatExemptedAmt: '0',
    })),
  };
}
