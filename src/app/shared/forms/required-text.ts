import { FormControl, Validators, type ValidatorFn } from '@angular/forms';

/** A text of a fixed form that begins empty and must be filled in. */
export function requiredText(...rules: ValidatorFn[]): FormControl<string> {
  return new FormControl('', { nonNullable: true, validators: [Validators.required, ...rules] });
}
