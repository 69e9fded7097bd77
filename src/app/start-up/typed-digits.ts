import { DOCUMENT, DestroyRef, Injectable, inject } from '@angular/core';

import { applyRule } from '../shared/inputs/kinds/typed-text';
import { latinDigits } from '../core/util/latin-digits';

/** Fields with a keyboard for numbers, and those that say so of themselves: a code may have letters too. */
const NUMBER_FIELDS = '[inputmode="numeric"], [inputmode="decimal"], [type="tel"], [data-latin-digits]';

/** Whatever is typed as a number is one for the server too. Free text, names and passwords stay as they are typed. */
@Injectable({ providedIn: 'root' })
export class TypedDigits {
  private readonly document = inject(DOCUMENT);
  private readonly destroyed = inject(DestroyRef);

  /** Before the field's own page reads it. */
  listen(): void {
    for (const type of ['input', 'compositionend']) {
      this.document.addEventListener(type, makeLatin, true);
      this.destroyed.onDestroy(() => this.document.removeEventListener(type, makeLatin, true));
    }
  }
}

export function makeLatin(event: Event): void {
  const field = event.target;
  if (!(field instanceof HTMLInputElement) || !field.matches(NUMBER_FIELDS)) return;
  if (latinDigits(field.value) === field.value) return;
  // A keyboard that still composes would type its digits once more; the page reads them when it is done.
  if ((event as InputEvent).isComposing) return event.stopImmediatePropagation();
  applyRule(field, latinDigits);
  if (event.type === 'compositionend') field.dispatchEvent(new Event('input', { bubbles: true }));
}
