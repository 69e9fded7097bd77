import { TestBed } from '@angular/core/testing';

import { MoneyService } from '../../core/language/money.service';
import { PriceBreakdownComponent } from './price-breakdown.component';

it.each([
  ['SAR', 2, ['SAR 1.25', '− SAR 9.99', 'SAR 9.625']],
  ['KWD', 3, ['KWD 1.255', '− KWD 9.999', 'KWD 9.625']],
])('in %s a share has %i decimals at most, and the total those that are asked for', (currency, decimals, shown) => {
  const money = TestBed.inject(MoneyService);
  money.setCurrency(currency);
  money.setRounding('T', decimals);
  const fixture = TestBed.createComponent(PriceBreakdownComponent);
  fixture.componentRef.setInput('rows', [
    { label: 'VAT', amount: '1.2554' },
    { label: 'DISCOUNT', amount: 9.999, minus: true },
    { label: 'TOTAL', amount: 9.625, total: true },
  ]);
  fixture.detectChanges();
  const amounts = [...(fixture.nativeElement as HTMLElement).querySelectorAll('dd')];
  expect(amounts.map(({ textContent }) => textContent.trim())).toEqual(shown);
});
