import { Component, input, signal } from '@angular/core';

/** Six boxes over one field that can't be seen, so that the device can fill in the whole code. The field is its content. */
@Component({
  selector: 'app-code-boxes',
  template: `
    @for (box of boxes; track box) {
      <span class="in-code-box" aria-hidden="true" [class.in-code-next]="focused() && box === digits().length">{{
        digits()[box]
      }}</span>
    }
    <ng-content />
  `,
  host: {
    class: 'in-code',
    dir: 'ltr',
    '[class.in-code-full]': 'digits().length === boxes.length',
    '(focusin)': 'focused.set(true); moveCaretToEnd($event)',
    '(focusout)': 'focused.set(false)',
    '(input)': 'moveCaretToEnd($event)',
    '(click)': 'moveCaretToEnd($event)',
    '(keyup)': 'moveCaretToEnd($event)',
  },
})
export class CodeBoxesComponent {
  readonly digits = input.required<string>();

  protected readonly boxes = [0, 1, 2, 3, 4, 5];
  protected readonly focused = signal(false);

  protected moveCaretToEnd({ target: field }: Event): void {
    if (field instanceof HTMLInputElement) field.setSelectionRange(field.value.length, field.value.length);
  }
}
