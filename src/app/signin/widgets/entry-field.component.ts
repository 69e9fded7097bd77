import { Component, ElementRef, inject, input, viewChild } from '@angular/core';
import { type FormControl, ReactiveFormsModule } from '@angular/forms';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { type TypingRule, applyRule, withoutEnds } from '../../shared/inputs/kinds/typed-text';
import { FieldMessagesComponent } from './field-messages.component';

let count = 0;

/** One line to type into, which the device can fill in, with its label and what is wrong with it. */
@Component({
  selector: 'app-entry-field',
  imports: [FieldMessagesComponent, ReactiveFormsModule, TranslatePipe],
  template: `
    @let id = fieldId();
    @let isMarked = isWrong() || errors().length > 0;
    <label class="in-label" [for]="id">{{ label() | translate }}</label>
    <div class="in-field" [class.in-wrong]="isMarked" (input)="typed(field)">
      <input
        #field
        class="in-text"
        autocorrect="off"
        [id]="id"
        [type]="type()"
        [formControl]="control()"
        [attr.placeholder]="(placeholder() | translate) || null"
        [attr.autocomplete]="fillsWith()"
        [attr.inputmode]="isNumeric() ? 'numeric' : null"
        [attr.aria-invalid]="isMarked"
        [attr.aria-describedby]="errors().length ? id + '-errors' : null"
      />
    </div>
    @if (errors().length) {
      <app-field-messages [id]="id + '-errors'" [messages]="texts()" />
    }
  `,
  styles: `
    :host {
      display: block;
    }
    input[type='password']:not(:placeholder-shown) {
      letter-spacing: 0.16em;
    }
  `,
})
export class EntryFieldComponent {
  readonly control = input.required<FormControl<string>>();
  /** Label keys, like `errors`. */
  readonly label = input.required<string>();
  readonly placeholder = input<string>();
  readonly errors = input<readonly string[]>([]);
  /** Looks wrong, without a message. */
  readonly isWrong = input(false);
  readonly type = input('text');
  /** Of a plain text. */
  readonly rule = input<TypingRule>((text) => text);
  /** The word for `autocomplete`. */
  readonly fillsWith = input.required<string>();
  readonly isNumeric = input(false);
  readonly fieldId = input(`entry-field-${++count}`);

  private readonly translate = inject(TranslatePipe);
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  focus(): void {
    this.field().nativeElement.focus();
  }

  protected typed(field: HTMLInputElement): void {
    if (this.type() !== 'text') return;
    const text = withoutEnds(applyRule(field, this.rule()));
    // The field shows it already, and writing it there again would move the caret.
    this.control().setValue(text, { emitModelToViewChange: false });
  }

  protected texts(): string[] {
    return this.errors().map((key) => this.translate.transform(key));
  }
}
