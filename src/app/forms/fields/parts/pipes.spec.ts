import { field } from '../../../../testing/forms';
import { FormDatePipe, FormDateTimePipe, FormTimePipe } from './moment.pipes';
import { CodeNameTextPipe, FormulaSumPipe } from './value.pipes';

it('Dates are spelled out in English', () => {
  const moment = new Date(2026, 0, 5, 18, 30);
  expect(new FormDatePipe().transform(moment)).toBe('Monday, 05-January-2026');
  expect(new FormDateTimePipe().transform(moment)).toBe('Monday, 05-January-2026 06:30 pm');
  expect(new FormTimePipe().transform(moment)).toBe('06:30 pm');
});

it.each([
  [3, 4, 7],
  ['2.9 kg', undefined, 2],
  ['', 'none', 0],
])('The sum of %o and %o is %i', (a, b, sum) => {
  const sections = [field('text', 'A', { selected: a }), field('text', 'B', { selected: b })];
  const formula = field('formula', 'SUM', { formulaVariables: ['A', 'B', 'MISSING'] });
  expect(new FormulaSumPipe().transform(sections, formula)).toBe(sum);
});

it.each([
  ['D1#Dr. Reem#x', 'Dr. Reem'],
  ['Dr. Reem', 'Dr. Reem'],
])('The name in "%s" is "%s"', (text, name) => {
  expect(new CodeNameTextPipe().transform(text)).toBe(name);
});
