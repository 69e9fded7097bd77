import { TestBed } from '@angular/core/testing';
import { server } from '../../../testing/server';
import { signedIn } from '../../../testing/signed-in';
import { UNFRIENDLY } from '../../../testing/unfriendly';
import type { ChargeDetails, LoyaltyCoupon } from '../../core/flows/charge.types';
import { Sheets } from '../../core/ui/sheets';
import { CouponInputComponent } from './coupon-input.component';

const COUPON: LoyaltyCoupon = { couponSequenceNo: 'C1', cashDiscount: 30 };
const WELLNESS: LoyaltyCoupon = { ...COUPON, wellnessCouponInfo: { code: 'PKG', discount: 10 } };
const APPLIED = { appliedcouponcodedtls: [COUPON], value: 30 };
const BUSY = { status: true };
const IDLE = { status: false };

function setUp(inputs: Record<string, unknown> = {}, isExternal = true) {
  const open = vi.fn<() => Promise<unknown>>(async () => undefined);
  const { session } = signedIn(['AUTOAPPLYCOUPONFORPACKAGE'], [{ provide: Sheets, useValue: { open } }]);
  if (isExternal) vi.spyOn(session, 'getloyaltyId').mockReturnValue('nora');
  const fixture = TestBed.createComponent(CouponInputComponent);
  for (const [name, value] of Object.entries({ netPayable: 100, ...inputs }))
    fixture.componentRef.setInput(name, value);
  fixture.detectChanges();
  const events: unknown[] = [];
  fixture.componentInstance.couponApplied.subscribe((event) => events.push(event));
  fixture.componentInstance.applyingCoupon.subscribe((event) => events.push(event));
  const element = fixture.nativeElement as HTMLElement;
  return { fixture, input: fixture.componentInstance, element, open, events };
}

describe('the coupon input', () => {
  it.each([
    ['a choice', { type: 'COUPON', data: APPLIED }, { type: 'APPLY', data: APPLIED }],
    ['a step back', undefined, IDLE],
  ])('holds the checkout until %s, and opens one modal for two taps', async (_, answer, end) => {
    const { element, open, events } = setUp();
    let close = (_result: unknown): void => undefined;
    open.mockReturnValue(new Promise((resolve) => (close = resolve)));
    const button = element.querySelector('button')!;
    button.click();
    button.click();
    expect([open.mock.calls.length, events]).toEqual([1, [BUSY]]);
    close(answer);
    await vi.waitFor(() => expect(events).toEqual([BUSY, end]));
  });

  it('leaves the checkout free when the modal does not open', async () => {
    const { input, open, events } = setUp();
    open.mockRejectedValue(new Error('lost'));
    await expect(input['openCoupons']()).rejects.toThrow('lost');
    expect(events).toEqual([BUSY, IDLE]);
  });

  it('shows only what the price has, and its icon only removes', () => {
    const price: Partial<ChargeDetails> = { appliedcouponcodedtls: [COUPON], isCouponApplied: true };
    const { fixture, element, open, events } = setUp({ price });
    expect(element.querySelector('.applied')!.textContent).toContain('30');
    element.querySelector<HTMLElement>('.v-link')!.click();
    expect([events, open.mock.calls]).toEqual([[{ type: 'REMOVE', data: null }], []]);
    fixture.componentRef.setInput('price', { isCouponApplied: false, appliedcouponcodedtls: [] });
    fixture.detectChanges();
    expect(element.querySelector('.applied')).toBeNull();
  });

  it('is locked with its checkout', () => {
    const price: Partial<ChargeDetails> = { appliedcouponcodedtls: [COUPON], isCouponApplied: true };
    const { element, open, events } = setUp({ price, isLocked: true });
    const buttons = [...element.querySelectorAll<HTMLElement>('[aria-disabled=true]')];
    for (const button of buttons) button.click();
    expect([buttons.length, events, open.mock.calls]).toEqual([2, [], []]);
  });
});

describe('the coupon of a health package', () => {
  const couponAdditionalParams = { isPackage: true, package: { code: 'PKG' } };

  it('is applied by itself, with what the server makes of the price', async () => {
    const { input, events } = setUp({ couponAdditionalParams });
    const done = input.checkAutoApplyCoupons();
    expect(await server.answer('/getCoupons', [COUPON, { ...WELLNESS, couponSequenceNo: 'C2' }])).toMatchObject({
      loyaltyId: 'nora',
      source: 'AUTOAPPLY',
      isPackage: true,
    });
    await server.answerWhole('/applyPromoCode', { STATUS: 'SUCCESS', data: { netservicecharge: 60 } });
    await done;
    const data = expect.objectContaining({ value: 30, additionalDiscount: { netservicecharge: 60 } });
    expect(events).toEqual([BUSY, { type: 'APPLY', data }]);
  });

  it.each<[string, object, boolean, ((path: string) => Promise<unknown>) | undefined]>([
    ['no loyalty id', {}, false, undefined],
    ['no such coupon', {}, true, (path) => server.answer(path, [COUPON])],
    ['nothing to pay', { netPayable: 0 }, true, (path) => server.answer(path, [WELLNESS])],
    ...UNFRIENDLY.map(({ name, give }) => [name, {}, true, give] as [string, object, boolean, typeof give]),
  ])('leaves the checkout free after %s', async (_, more, isExternal, give) => {
    const { input, events } = setUp({ couponAdditionalParams, ...more }, isExternal);
    const done = input.checkAutoApplyCoupons();
    await give?.('/getCoupons');
    await done;
    expect(events).toEqual([BUSY, IDLE]);
    server.expectIdle();
  });
});
