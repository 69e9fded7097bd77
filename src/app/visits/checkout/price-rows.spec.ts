import type { ChargeDetails } from '../../core/flows/charge.types';
import { type PriceLabels, priceRows } from './price-rows';

const LABELS: PriceLabels = {
  fee: 'FEE',
  reduction: 'REDUCTION',
  promo: 'PROMO',
  points: 'POINTS',
  vat: 'VAT',
  subtotal: 'SUBTOTAL',
  visit: 'VISIT',
  coupon: 'COUPON',
  total: 'TOTAL',
};
const VAT = { baseServiceAmount: '100', vatDisplayAmount: '15' };

it.each<[string, Partial<ChargeDetails>, string[]]>([
  ['nothing else', { netPayable: 115 }, ['FEE 100', 'VAT 15', 'TOTAL 115']],
  [
    'what counts after VAT, below a subtotal',
    { additionalCharge: 30, isCouponApplied: true, couponDiscount: 50, discountedPayable: 115, netPayable: 95 },
    ['FEE 100', 'VAT 15', 'SUBTOTAL 115', 'VISIT 30', 'COUPON -50', 'TOTAL 95'],
  ],
  [
    'what counts before VAT, above it',
    { discountPercentage: 10, discountAmount: 10, isPointsApplied: true, pointsDiscount: 5, netPayable: 100 },
    ['FEE 100', 'REDUCTION -10 %', 'POINTS -5', 'VAT 15', 'TOTAL 100'],
  ],
])('lists %s', (_, charge, lines) => {
  const shown = priceRows(LABELS, charge, VAT).map(
    ({ label, amount, percent, minus }) => `${label} ${minus ? '-' : ''}${percent ? `${percent} %` : amount}`,
  );
  expect(shown).toEqual(lines);
});

it('has only a total for what is free', () => {
  expect(priceRows(LABELS, { payableAmount: 0, netPayable: 0 })).toMatchObject([{ label: 'TOTAL', amount: 0 }]);
});
