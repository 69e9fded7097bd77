import { TestBed } from '@angular/core/testing';

import { PermissionService } from '../../core/permissions/permission.service';
import type { LoadState } from '../../shared/widgets/load-state/load';
import { SERVICES_RULES, servicesCharge } from '../price/charge-details';
import type { Priced } from './checkout-discounts';
import { CheckoutPrice } from './checkout-price';
import { discountRow, shown } from './price-rows';

class ServicePrice extends CheckoutPrice {
  state: LoadState = 'loading';
  readonly quote = { state: () => this.state, load: () => undefined };
  terms: Priced = {};

  constructor() {
    super(SERVICES_RULES);
  }

  take(payable: number, refusal = {}): void {
    this.refuse(refusal);
    this.allow();
    this.show({}, servicesCharge(payable, {}));
    this.state = 'content';
  }

  protected rowsOf({ promoDiscount, netPayable }: NonNullable<Priced['chargeDetails']>) {
    return shown([discountRow('PROMO', promoDiscount), { label: 'TOTAL', amount: netPayable, total: true }]);
  }
}

function setUp() {
  vi.spyOn(TestBed.inject(PermissionService), 'canViewOption').mockReturnValue(true);
  const price = TestBed.runInInjectionContext(() => new ServicePrice());
  const offered = () => Object.entries(price.offers() ?? {}).flatMap(([name, isOffered]) => (isOffered ? [name] : []));
  return { price, offered };
}

it('offers what no quote of the page has refused, and nothing until the price is there', () => {
  const { price, offered } = setUp();
  price.take(100, { disableCoupon: true });
  expect(offered()).toEqual(['isEnablePromo', 'isEnablePoints']);
  price.take(100, { disablePoints: true });
  expect(offered()).toEqual(['isEnablePromo']);
  price.state = 'loading';
  expect([price.netPayable, price.total, offered()]).toEqual([undefined, undefined, []]);
});

it('draws the price anew with a discount, which the next quote drops', () => {
  const { price, offered } = setUp();
  price.take(100);
  price.discounts.appliedPromocode({
    type: 'APPLY',
    data: { netservicecharge: 0, calculatedDiscountAmt: 100, appliedpromocodedtls: [{}] },
  });
  expect(price.rows.map(({ label, amount }) => [label, amount])).toEqual([
    ['PROMO', 100],
    ['TOTAL', 0],
  ]);
  // The code can still be taken off again.
  expect(offered()).toContain('isEnablePromo');
  price.take(80);
  expect(price.rows).toEqual([price.total]);
  expect(price.total?.amount).toBe(80);
});
