/**
 * Whoever taps beside a number or a Latin text within the `form` goes on at its end, in Arabic too: from right to left,
 * the free part of the field lies before the first digit, where nothing can be deleted. Further taps put the cursor
 * where they are.
 */
export function goOnAtEnd(form: HTMLElement): void {
  /** The field that the tap is about to enter. */
  let entered: EventTarget | null;
  form.addEventListener('mousedown', ({ target }) => (entered = target === document.activeElement ? null : target));
  form.addEventListener('click', ({ target: field }) => {
    if (field !== entered || !(field instanceof HTMLInputElement) || field.selectionEnd !== 0) return;
    const { length } = /^[ -~]*$/.exec(field.value)?.[0] ?? '';
    if (length && getComputedStyle(field).direction === 'rtl') field.setSelectionRange(length, length);
  });
}
