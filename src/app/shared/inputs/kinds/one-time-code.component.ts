import { Component, DestroyRef, ElementRef, afterNextRender, inject, viewChild } from '@angular/core';

import { FOCUS_DELAY_MS } from '../../../core/constants/timings';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { CodeBoxesComponent } from '../code-boxes.component';
import { textOf } from '../entries';
import { InputGroup } from '../input-group';
import { applyRule, keepCode } from './typed-text';
import { TypedFieldDirective } from './typed-field.directive';

/** A code of six digits; the field takes the focus by itself. */
@Component({
  selector: 'app-one-time-code',
  imports: [CodeBoxesComponent, TranslatePipe, TypedFieldDirective],
  template: `
    <app-code-boxes [digits]="digits()">
      <input
        #field
        appTypedField
        type="text"
        inputmode="numeric"
        autocomplete="one-time-code"
        [attr.aria-label]="group.label() ? null : ('SIGNIN#MOBILE#LABEL#OTP' | translate)"
        [readOnly]="group.readonly()"
        (input)="typed(field)"
      />
    </app-code-boxes>
  `,
})
export class OneTimeCodeComponent {
  protected readonly group = inject(InputGroup);
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  constructor() {
    let timer: ReturnType<typeof setTimeout>;
    afterNextRender(() => (timer = setTimeout(() => this.field().nativeElement.focus(), FOCUS_DELAY_MS)));
    inject(DestroyRef).onDestroy(() => clearTimeout(timer));
  }

  protected digits(): string {
    return textOf(this.group.value);
  }

  protected typed(field: HTMLInputElement): void {
    this.group.typed(applyRule(field, keepCode));
  }
}
