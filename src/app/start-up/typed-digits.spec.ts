import { TestBed } from '@angular/core/testing';
import { TypedDigits } from './typed-digits';

it.each([
  ['<input type="password" inputmode="numeric">', '١٢٣٤', '1234'],
  ['<input type="tel">', '۰۵۰', '050'],
  ['<input inputmode="decimal">', '١٬٢٥٠٫٥', '1250.5'],
  ['<input data-latin-digits>', 'ab-٣', 'ab-3'],
  ['<input type="password">', 'سر١٢٣', 'سر١٢٣'],
  ['<input>', '١٢ شارع العليا', '١٢ شارع العليا'],
  ['<textarea></textarea>', '٣ أيام', '٣ أيام'],
])('%s: whoever types %s gives %s', (markup, typed, given) => {
  TestBed.inject(TypedDigits).listen();
  document.body.innerHTML = markup;
  const field = document.body.firstElementChild as HTMLInputElement;
  const read: string[] = [];
  field.addEventListener('input', () => read.push(field.value));
  field.value = typed;
  field.dispatchEvent(new Event('input', { bubbles: true }));
  expect(read).toEqual([given]);
});

it('leaves digits alone while a keyboard composes them, and gives them to the page when it is done', () => {
  TestBed.inject(TypedDigits).listen();
  document.body.innerHTML = '<input inputmode="numeric">';
  const field = document.body.firstElementChild as HTMLInputElement;
  const read: string[] = [];
  field.addEventListener('input', () => read.push(field.value));
  for (const typed of ['٥', '٥٠']) {
    field.value = typed;
    field.dispatchEvent(new InputEvent('input', { bubbles: true, isComposing: true }));
    expect([field.value, read]).toEqual([typed, []]);
  }
  field.dispatchEvent(new CompositionEvent('compositionend', { bubbles: true }));
  expect(read).toEqual(['50']);
});
