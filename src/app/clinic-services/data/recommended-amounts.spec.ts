import { fixDecimalPlaces } from '../../core/util/amounts';
import { discountTags, updateTotalCost } from './recommended-amounts';

const rounding = { fixDecimalPlaces: (amount: number) => fixDecimalPlaces(amount) };

it('sums recommended services, of which some lack amounts', () => {
  const { totalServiceCost, chargeDetails } = updateTotalCost(
    [
      { unbilledAmount: '100', totalServicePayable: 0, discountAmount: '10', totalDiscount: 15, taxAmt: 13 },
      { serviceGrossAmount: 50.559, taxExemptionAmt: '5' },
    ],
    rounding,
  );
  expect(totalServiceCost).toBe(135.55);
  expect(chargeDetails).toMatchObject({
    totalAmount: 150.559,
    netAmount: 50.559,
    totalAmountWithoutTax: 87,
    totalDiscount: 5,
  });
  expect(updateTotalCost([{ unbilledAmount: 5, discountAmount: 9 }], rounding).totalServiceCost).toBe(0);
});

it('tells the server of a discount that it has given itself', () => {
  expect(discountTags({ unbilledAmount: 100, taxAmt: 13, discountAmount: '10' })).toMatchObject({
    actualUnbilledAmt: 87,
    _discountMethod: { code: 'A' },
    _discountValue: 10,
  });
  expect(discountTags({ actualUnbilledAmt: 0 })).toEqual({
    actualUnbilledAmt: 0,
    _discountMethod: { name: '%', code: 'P' },
  });
});
