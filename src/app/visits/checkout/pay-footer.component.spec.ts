import { TestBed } from '@angular/core/testing';

import { PayFooterComponent } from './pay-footer.component';

it.each([
  ['the total', {}, 'TOTAL SAR 92.00'],
  ['no old amount while a discount is worked out', { isHeld: true }, 'TOTAL'],
  ['nothing to pay once it is booked', { done: 'BOOKED' }, undefined],
  ['nothing to pay while money may have been taken', { isUnread: true }, undefined],
  ['nothing where there is no price', { total: undefined }, undefined],
])('above its buttons stands %s', (_, inputs, shown) => {
  const fixture = TestBed.createComponent(PayFooterComponent);
  const total = { label: 'TOTAL', amount: 92, total: true };
  const buttons = [{ action: 'PAY', label: 'PAY', look: 'main' }];
  for (const [name, value] of Object.entries({ buttons, total, ...inputs })) fixture.componentRef.setInput(name, value);
  fixture.detectChanges();
  const line = (fixture.nativeElement as HTMLElement).querySelector('.due');
  expect(line?.textContent.replaceAll(/\s+/g, ' ').trim()).toBe(shown);
});
