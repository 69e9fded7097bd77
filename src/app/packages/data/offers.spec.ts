import { expandOffers, isOpenOffer, offerAt, priceAt, priceOf } from './offers';

const FACILITIES = ['10', '20', '30'].map((facilityId) => ({ facilityId }));
const offer = (facilityId: string, charge = '1') => ({ facilityId, controls: { charge } });

it('spells "*ALL" out after the offers of their own, and leaves it as it was', () => {
  const general = offer('*ALL');
  const found = expandOffers([general, offer('20', '2')], FACILITIES);
  expect(found.map(({ facilityId, controls }) => [facilityId, controls?.charge])).toEqual([
    ['20', '2'],
    ['10', '1'],
    ['30', '1'],
  ]);
  found[1].controls!.charge = '9';
  expect(general).toEqual(offer('*ALL'));
});

it.each([
  [undefined, '20'],
  ['30', '30'],
  ['99', '20'],
])('the offer at %s is that of %s', (facilityId, found) => {
  expect(offerAt([offer('20'), offer('30')], facilityId)?.facilityId).toBe(found);
});

it.each([
  ['2999-01-01T00:00:00', true],
  ['2020-01-01T00:00:00', false],
  [undefined, false],
])('an offer until %s is open: %s', (expires, isOpen) => {
  expect(isOpenOffer({ facilityId: '10', expires })).toBe(isOpen);
});

it.each([
  [
    { charge: '100', discountCharge: '80' },
    { amount: '80', former: '100' },
  ],
  [{ charge: '100', discountCharge: '0' }, { amount: '100' }],
  [undefined, { amount: undefined }],
])('%j costs %j', (controls, price) => {
  expect(priceOf({ facilityId: '10', controls })).toEqual(price);
});

it.each([
  ['20', '2'],
  ['30', '1'],
])('at %s it costs %s', (facilityId, amount) => {
  expect(priceAt([offer('*ALL'), offer('20', '2')], facilityId)).toEqual({ amount });
  expect(priceAt([offer('40')], facilityId)).toEqual({ amount: undefined });
});
