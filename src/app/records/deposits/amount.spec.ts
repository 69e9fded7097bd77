import { amountIn } from './amount';

it.each([
  ['150', '150'],
  [' 12.5 ', '12.5'],
  ['0', undefined],
  ['0.00', undefined],
  ['-5', undefined],
  ['12.345', undefined],
  ['1,500', undefined],
  ['1e3', undefined],
  ['SAR 10', undefined],
  ['12.345', '12.345', 'KWD'],
  ['12.3456', undefined, 'KWD'],
  ['12.5', '12.5', 'ر.س'],
])('reads the amount "%s" as %s', (typed, amount, currency = 'SAR') => {
  expect(amountIn(typed, currency)).toBe(amount);
});
