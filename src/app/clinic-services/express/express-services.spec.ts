import type { ServiceChargeQuote } from '../../core/flows/charge.types';
import { type ExpressClinicService, takeQuote, totalMinutes } from './express-services';

const service = (conceptCode: string, servicecost?: number, servicetime = '15', servicetimehm = 'M') =>
  ({ conceptCode, details: { servicetime, servicetimehm, servicecost } }) satisfies ExpressClinicService;

const [VISIT, VACCINE] = [service('VISIT', 92, '1', 'H'), service('VACCINE', 80)];

it.each([
  ['hours and minutes', undefined, 75],
  ['no longer than the longest visit', 60, 60],
])('adds up %s', (_, longest, minutes) => {
  expect(totalMinutes([VISIT, VACCINE], longest)).toBe(minutes);
});

describe('a quote', () => {
  const prices = (...quoted: [string, number][]): ServiceChargeQuote => ({
    patientPayableAmount: quoted.map(([code, charge]) => ({ code, charge })),
  });

  it.each<[string, ExpressClinicService[], ServiceChargeQuote, (number | undefined)[] | undefined]>([
    ['prices one service', [VISIT], { patientPayableAmount: '70' }, [70]],
    ['prices several by code', [VISIT, VACCINE], prices(['VACCINE', 60], ['VISIT', 70]), [70, 60]],
    ['leaves the price of a service that it does not name', [VISIT, VACCINE], prices(['VISIT', 70]), [70, 80]],
    ['is none when a service has no price at all', [VISIT, service('X')], prices(['VISIT', 70]), undefined],
    ['is none without an amount', [VISIT], {}, undefined],
  ])('%s', (_, chosen, quote, expected) => {
    const before = structuredClone(chosen);
    const costs = takeQuote(chosen, quote)?.services.map(({ details }) => Number(details.servicecost));
    expect(costs).toEqual(expected);
    // The next quote, and the clinic's own list, begin with its prices.
    expect(chosen).toEqual(before);
  });

  it('names what the discount inputs ask with', () => {
    const quote = {
      ...prices(['VISIT', 70], ['VACCINE', 60]),
      discount: [{ code: 'VISIT', discountApplicable: 'Y' }],
      charge: [
        { code: 'VACCINE', chargeStr: 'B' },
        { code: 'VISIT', chargeStr: 'A' },
      ],
    };
    const priced = takeQuote([VISIT, VACCINE], quote);
    expect(priced?.charge).toBe('A|B');
    expect(priced?.services.map(({ details }) => details.discountApplicable)).toEqual(['Y', 'N']);
  });
});
