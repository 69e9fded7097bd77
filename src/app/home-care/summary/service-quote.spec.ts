import type { ServiceChargeQuote } from '../../core/flows/charge.types';
import type { HomeCareOffering } from '../../visits/appointments/offering';
import { takeQuote } from './service-quote';

const cart = (...codes: string[]): HomeCareOffering[] => codes.map((code) => ({ code, name: code, serviceCost: 50 }));

it.each<[string, string[], ServiceChargeQuote['patientPayableAmount'], number | undefined]>([
  ['one amount for one service', ['A'], '120', 120],
  ['one that costs nothing', ['A'], 0, 0],
  [
    'an amount for each, in any order',
    ['A', 'B'],
    [
      { code: 'B', charge: '30' },
      { code: 'A', charge: 20 },
    ],
    50,
  ],
  ['a service that is left out, which keeps its price', ['A', 'B'], [{ code: 'B', charge: 30 }], 80],
  ['no amount', ['A'], undefined, undefined],
  ['an empty amount', ['A'], '', undefined],
  ['one amount for several', ['A', 'B'], 120, undefined],
  ['a list without an amount', ['A', 'B'], [{ code: 'A', charge: null! }], undefined],
  ["others' prices", ['A', 'B'], [{ code: 'C', charge: 30 }], undefined],
])('takes %s', (_, codes, patientPayableAmount, payable) => {
  expect(takeQuote(cart(...codes), { patientPayableAmount })?.payable).toBe(payable);
});

it.each([undefined, ''])('names no price when nobody names that of one service: %j', (serviceCost) => {
  const services = [...cart('A'), { code: 'B', serviceCost }];
  expect(takeQuote(services, { patientPayableAmount: [{ code: 'A', charge: 30 }] })).toBeUndefined();
});

it('marks the services for which a discount may be asked', () => {
  const services = cart('A', 'B');
  const price = takeQuote(services, {
    patientPayableAmount: [{ code: 'A', charge: 115 }],
    charge: [{ code: 'A', chargeStr: 'A-HC' }],
    discount: [
      { code: 'A', discountApplicable: 'Y' },
      { code: 'B', discountApplicable: 'N' },
    ],
  });
  expect(price).toEqual({ payable: 165, charge: 'A-HC', discountsOffered: true, selectedServices: services });
  expect(services).toMatchObject([
    { discountApplicable: 'Y', serviceCost: 115, conceptCode: 'A', details: { servicecost: 50, chargeStr: 'A-HC' } },
    { discountApplicable: 'N', serviceCost: 50, chargeStr: '' },
  ]);
});

it('asks for no discount where no service takes any', () => {
  const quote = { patientPayableAmount: 115, discount: [{ code: 'A', discountApplicable: 'N' }] };
  expect(takeQuote(cart('A'), quote)).toMatchObject({
    charge: null,
    discountsOffered: false,
    selectedServices: [],
  });
});
