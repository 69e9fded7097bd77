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
    this.document.addEventListener('input', makeLatin, true);
    this.destroyed.onDestroy(() => this.document.removeEventListener('input', makeLatin, true));
  }
}

export function makeLatin({ target }: Event): void {
  if (target instanceof HTMLInputElement && target.matches(NUMBER_FIELDS)) applyRule(target, latinDigits);
}
