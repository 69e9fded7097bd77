import { Component, inject } from '@angular/core';

import { InputGroup } from '../input-group';
import { applyRule, keepTyped } from './typed-text';
import { TypedFieldDirective } from './typed-field.directive';

@Component({
  selector: 'app-text-area',
  imports: [TypedFieldDirective],
  template: `
    <div
      class="in-field in-area"
      [class.in-marked]="group.isWrong() || group.required()"
      [class.in-fixed]="group.readonly()"
    >
      @if (group.prefix()) {
        <span class="in-prefix">{{ group.prefix() }}</span>
      }
      <textarea
        appTypedField
        class="in-text"
        rows="3"
        [placeholder]="group.placeholderText()"
        [readOnly]="group.readonly()"
        [attr.maxlength]="group.maxLength() || null"
        (input)="typed($any($event.target))"
      ></textarea>
    </div>
  `,
})
export class TextAreaComponent {
  protected readonly group = inject(InputGroup);

  protected typed(field: HTMLTextAreaElement): void {
    this.group.typed(applyRule(field, keepTyped(this.group.maxLength(), this.group.regexValidation())));
  }
}
