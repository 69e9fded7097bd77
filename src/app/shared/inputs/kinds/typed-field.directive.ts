import { Directive, ElementRef, effect, inject } from '@angular/core';

import { textOf } from '../entries';
import { InputGroup } from '../input-group';
import { isMobileNumber } from './mobile-number';

/** A field to type into. Written and picked values appear in it; what the user is typing stays as it is. */
@Directive({
  selector: '[appTypedField]',
  host: {
    '[id]': 'group.fieldId()',
    '[attr.aria-required]': 'group.required() || null',
    '[attr.aria-invalid]': 'group.isWrong() || null',
    '[attr.aria-describedby]': 'group.errorId()',
  },
})
export class TypedFieldDirective {
  protected readonly group = inject(InputGroup);

  constructor() {
    const field = inject<ElementRef<HTMLInputElement | HTMLTextAreaElement>>(ElementRef).nativeElement;
    effect(() => {
      const value = this.group.shown()?.value;
      field.value = isMobileNumber(value) ? value.mobileNumber : textOf(value);
    });
  }
}
