import { goOnAtEnd } from './end-of-number';

it.each([
  ['rtl', '7.9', 3],
  ['rtl', 'RM-44', 5],
  ['rtl', 'بيت أمي', 0],
  ['ltr', '7.9', 0],
])('%s: the first tap before "%s" puts the cursor at %i, the next one where it is', (direction, value, cursor) => {
  document.body.innerHTML = `<form><input style="direction: ${direction}" value="${value}"></form>`;
  goOnAtEnd(document.querySelector('form')!);
  const field = document.querySelector('input')!;
  const tap = () => {
    field.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }));
    field.focus();
    field.setSelectionRange(0, 0);
    field.click();
    return field.selectionStart;
  };
  expect([tap(), tap()]).toEqual([cursor, 0]);
});
