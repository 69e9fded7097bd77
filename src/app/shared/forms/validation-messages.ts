import type { AbstractControl } from '@angular/forms';

export interface ValidationMessage {
  /** Name of the error. */
  readonly type: string;
  /** Label key. */
  readonly message: string;
}

export const ValidationMessages = {
  firstName: [
    { type: 'required', message: 'VALIDATE#FNAME#REQUIRED' },
    { type: 'pattern', message: 'VALIDATE#FNAME#INVALID' },
    { type: 'pattern', message: 'VALIDATE#NAME#LETTERS' },
  ],
  lastName: [
    { type: 'required', message: 'VALIDATE#LNAME#REQUIRED' },
    { type: 'pattern', message: 'VALIDATE#LNAME#INVALID' },
    { type: 'pattern', message: 'VALIDATE#NAME#LETTERS' },
  ],
  email: [
    { type: 'required', message: 'VALIDATE#EMAIL#REQUIRED' },
    { type: 'email', message: 'VALIDATE#EMAIL#INVALID' },
    { type: 'pattern', message: 'VALIDATE#EMAIL#INVALID' },
  ],
  pin: [
    { type: 'required', message: 'VALIDATE#PIN#REQUIRED' },
    { type: 'pattern', message: 'VALIDATE#PIN#INVALID' },
    { type: 'maxlength', message: 'VALIDATE#PIN#MAXLENGHTINVALID' },
    { type: 'minlength', message: 'VALIDATE#PIN#MINLENGHTINVALID' },
  ],
  confirmPin: [
    { type: 'required', message: 'VALIDATE#CPIN#REQUIRED' },
    { type: 'pattern', message: 'VALIDATE#CPIN#INVALID' },
    { type: 'maxlength', message: 'VALIDATE#CPIN#MAXLENGHTINVALID' },
    { type: 'minlength', message: 'VALIDATE#CPIN#MINLENGHTINVALID' },
    { type: 'MatchPassword', message: 'VALIDATE#CPIN#MISMATCH' },
  ],
  terms: [{ type: 'required', message: 'VALIDATE#TERMS#REQUIRED' }],
  required: [{ type: 'required', message: 'Pin is required.' }],
} as const satisfies Record<string, readonly ValidationMessage[]>;

/** What stands under a field, once it has been changed or touched. */
export function messagesOf(field: AbstractControl, messages: readonly ValidationMessage[]): string[] {
  if (!field.dirty && !field.touched) return [];
  return messages.filter(({ type }) => field.hasError(type)).map(({ message }) => message);
}
