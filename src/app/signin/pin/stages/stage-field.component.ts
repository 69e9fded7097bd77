import { Component, inject, input } from '@angular/core';
import { ReactiveFormsModule, type FormControl } from '@angular/forms';
import { PermissionService } from '../../../core/permissions/permission.service';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { ValidationMessages, messagesOf } from '../../../shared/forms/validation-messages';
import { FieldMessagesComponent } from '../../widgets/field-messages.component';

const NEW_SECRET = { type: 'password', autocomplete: 'new-password', placeholder: '0000' };

const KINDS = {
  firstName: { type: 'text', autocomplete: 'given-name', placeholder: 'SIGNIN#MOBILE#PLH#FNAME' },
  lastName: { type: 'text', autocomplete: 'family-name', placeholder: 'SIGNIN#MOBILE#PLH#LNAME' },
  email: { type: 'email', autocomplete: 'email', placeholder: 'SIGNIN#MOBILE#PLH#EMAIL' },
  pin: NEW_SECRET,
  confirmPin: NEW_SECRET,
};

/** A field of a stage's form, with its label above and what is wrong with it below. */
@Component({
  selector: 'app-stage-field',
  imports: [FieldMessagesComponent, ReactiveFormsModule, TranslatePipe],
  template: `
    @let id = 'stage-' + name();
    @let kind = kinds[name()];
    @let isSecret = kind.type === 'password';
    @let errors = messages();
    <div>
      <label class="in-label" [for]="id">{{ label() | translate }}</label>
      <div class="in-field" [class.in-wrong]="errors.length">
        <input
          class="in-text"
          [id]="id"
          [type]="kind.type"
          [placeholder]="isSecret ? kind.placeholder : (kind.placeholder | translate)"
          [formControl]="control()"
          [attr.autocomplete]="kind.autocomplete"
          [attr.inputmode]="isSecret && isNumericPin ? 'numeric' : null"
          [attr.aria-invalid]="errors.length > 0"
          [attr.aria-describedby]="errors.length ? id + '-errors' : null"
        />
      </div>
      @if (errors.length) {
        <app-field-messages [id]="id + '-errors'" [messages]="errors" />
      }
    </div>
  `,
  styleUrl: './stage.css',
})
export class StageFieldComponent {
  readonly name = input.required<keyof typeof KINDS>();
  /** Label key. */
  readonly label = input.required<string>();
  readonly control = input.required<FormControl<string>>();

  private readonly translate = inject(TranslatePipe);
  protected readonly kinds = KINDS;
  protected readonly isNumericPin = !inject(PermissionService).canViewOption('PASSBASEDLOGON');

  protected messages(): string[] {
    return messagesOf(this.control(), ValidationMessages[this.name()]).map((key) => this.translate.transform(key));
  }
}
