import { markupDirection } from './markup-direction';

it.each([
  ['<p>1. Call 997 in an emergency!</p>', 'ltr'],
  ['<p>COVID-19: اتصل بالرقم 997</p>', null],
  ['<p>&#1575;&#1578;&#1589;&#1604; 997</p>', null],
  ['<img src="/plan.png">', null],
  [undefined, null],
])('reads %s in its own direction', (html, direction) => {
  expect(markupDirection(html)).toBe(direction);
});
