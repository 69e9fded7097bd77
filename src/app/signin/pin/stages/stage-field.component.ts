import { Component, inject, input } from '@angular/core';
import type { FormControl } from '@angular/forms';
import { PermissionService } from '../../../core/permissions/permission.service';
import { ValidationMessages, messagesOf } from '../../../shared/forms/validation-messages';
import { EntryFieldComponent } from '../../widgets/entry-field.component';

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
  imports: [EntryFieldComponent],
  template: `
    @let kind = kinds[name()];
    <app-entry-field
      [fieldId]="'stage-' + name()"
      [label]="label()"
      [type]="kind.type"
      [placeholder]="kind.placeholder"
      [fillsWith]="kind.autocomplete"
      [isNumeric]="kind.type === 'password' && isNumericPin"
      [control]="control()"
      [errors]="messages()"
    />
  `,
  styleUrl: './stage.css',
})
export class StageFieldComponent {
  readonly name = input.required<keyof typeof KINDS>();
  /** Label key. */
  readonly label = input.required<string>();
  readonly control = input.required<FormControl<string>>();

  protected readonly kinds = KINDS;
  protected readonly isNumericPin = !inject(PermissionService).canViewOption('PASSBASEDLOGON');

  protected messages(): string[] {
    return messagesOf(this.control(), ValidationMessages[this.name()]);
  }
}
