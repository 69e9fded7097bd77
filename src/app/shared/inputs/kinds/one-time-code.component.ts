import { Component, DestroyRef, ElementRef, afterNextRender, inject, signal, viewChild } from '@angular/core';

import { TranslatePipe } from '../../translate/translate.pipe';
import { textOf } from '../entries';
import { InputGroup } from '../input-group';
import { applyRule, keepCode } from './typed-text';
import { TypedFieldDirective } from './typed-field.directive';

/** A page's transition takes the focus away from a field that asks for it sooner. */
const FOCUS_DELAY = 500;

/** Six boxes over one field that can't be seen, so that the device can fill in the whole code. */
@Component({
  selector: 'app-one-time-code',
  imports: [TranslatePipe, TypedFieldDirective],
  template: `
    <div class="in-code" dir="ltr" [class.in-code-full]="digits().length === boxes.length">
      @for (box of boxes; track box) {
        <span class="in-code-box" aria-hidden="true" [class.in-code-next]="focused() && box === digits().length">{{
          digits()[box]
        }}</span>
      }
      <input
        #field
        appTypedField
        type="text"
        inputmode="numeric"
        autocomplete="one-time-code"
        [attr.aria-label]="group.label() ? null : ('SIGNIN#MOBILE#LABEL#OTP' | translate)"
        [readOnly]="group.readonly()"
        (input)="typed(field)"
        (focus)="focused.set(true); moveCaretToEnd()"
        (blur)="focused.set(false)"
        (click)="moveCaretToEnd()"
        (keyup)="moveCaretToEnd()"
      />
    </div>
  `,
})
export class OneTimeCodeComponent {
  protected readonly group = inject(InputGroup);
  protected readonly boxes = [0, 1, 2, 3, 4, 5];
  protected readonly focused = signal(false);
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  constructor() {
    let timer: ReturnType<typeof setTimeout>;
    afterNextRender(() => (timer = setTimeout(() => this.field().nativeElement.focus(), FOCUS_DELAY)));
    inject(DestroyRef).onDestroy(() => clearTimeout(timer));
  }

  protected digits(): string {
    return textOf(this.group.value);
  }

  protected typed(field: HTMLInputElement): void {
    this.group.typed(applyRule(field, keepCode));
    this.moveCaretToEnd();
  }

  protected moveCaretToEnd(): void {
    const { nativeElement: field } = this.field();
    field.setSelectionRange(field.value.length, field.value.length);
  }
}
