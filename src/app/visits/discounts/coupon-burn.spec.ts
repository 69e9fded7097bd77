import type { LoyaltyCoupon } from '../../core/flows/charge.types';
import { burnCoupons, selectCoupon, type Burn } from './coupon-burn';

const coupon = (couponSequenceNo: string, cashDiscount: number | string, code?: string): LoyaltyCoupon => ({
  couponSequenceNo,
  cashDiscount,
  ...(code && { wellnessCouponInfo: { code } }),
});
const LIST = [coupon('A', 30), coupon('B', '50'), coupon('C', 40), coupon('D', 10), coupon('W', 25, 'PKG')];

/** The burn after taps on coupons by their number. */
function tapped(taps: string, payable = 100, packageCode?: string): Burn {
  return [...taps].reduce(
    (burn, number) => {
      const found = burn.couponList.find(({ couponSequenceNo }) => couponSequenceNo === number)!;
      return selectCoupon(burn, found, payable, packageCode);
    },
    burnCoupons(LIST, payable),
  );
}

describe('chosen coupons', () => {
  it.each<[string, number, string, number, number]>([
    ['', 100, '', 0, 100],
    ['CAB', 100, 'A30 B50 C20', 100, 0],
    ['CABD', 100, 'A30 B50 C20', 100, 0],
    ['DAB', 80, 'A30 B50', 80, 0],
    ['CABB', 100, 'A30 C40', 70, 30],
    // 96.6 - 30 - 50 leaves 16.599999999999994.
    ['ABCD', 96.6, 'A30 B50 C16.6', 96.6, 0],
    ['A', 0, '', 0, 0],
  ])('after the taps "%s" on %d are burnt in the order of the list', (taps, payable, burnt, discount, balance) => {
    const burn = tapped(taps, payable);
    expect(burn.selectedCoupons.map((each) => each.couponSequenceNo + each.couponBurnt).join(' ')).toBe(burnt);
    expect([burn.couponDiscount, burn.balance]).toEqual([discount, balance]);
  });

  it.each([
    ['AW', 'PKG', 'W', true],
    ['AWW', 'PKG', '', undefined],
    ['AW', undefined, 'AW', undefined],
    ['AW', 'OTHER', 'AW', undefined],
  ])('after the taps "%s" for the package %s', (taps, packageCode, left, isWellness) => {
    const { selectedCoupons } = tapped(taps, 100, packageCode);
    expect(selectedCoupons.map(({ couponSequenceNo }) => couponSequenceNo).join('')).toBe(left);
    expect(selectedCoupons.at(-1)?.isWellnessCoupon).toBe(isWellness);
  });
});
