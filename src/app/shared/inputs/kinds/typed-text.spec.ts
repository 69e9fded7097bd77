import { applyRule, keepCode, keepDigits, keepNameLetters, keepTyped } from './typed-text';

describe('typed text', () => {
  it.each([
    ['letters and spaces of a name', keepNameLetters, 'Ann-Marie 2', 'AnnMarie '],
    ['Arabic letters, but no Arabic digits', keepNameLetters, 'نورة ٢', 'نورة '],
    ['a letter that loses its accent', keepNameLetters, 'Seán Müller', 'Sean Muller'],
    ['Arabic letters as they are typed', keepNameLetters, 'أإؤئآ', 'أإؤئآ'],
    ['the digits of a code', keepCode, '12a3', '123'],
    ['six digits at most', keepCode, '1234567', '123456'],
    ['every digit of a code pasted with a blank', keepCode, '123 456', '123456'],
    ['the digits of a counter', keepDigits, '2x50', '250'],
    ['the first letters up to the limit', keepTyped(10, null), '050555014299', '0505550142'],
    ['all but what the page removes', keepTyped(null, '[^A-Z]'), 'aBcD', 'BD'],
  ])('keeps %s', (_, rule, typed, kept) => {
    expect(rule(typed)).toBe(kept);
  });

  it('leaves the caret where the user types', () => {
    const field = document.createElement('input');
    field.value = 'An1na';
    field.setSelectionRange(3, 3);
    expect(applyRule(field, keepNameLetters)).toBe('Anna');
    expect([field.value, field.selectionStart]).toEqual(['Anna', 2]);
  });
});
