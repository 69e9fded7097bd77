import { FormControl, FormGroup, Validators } from '@angular/forms';
import { MatchPassword } from './password-validators';
import { ValidationMessages, messagesOf } from './validation-messages';

describe('a new PIN and its repetition', () => {
  function filled(pin: string, confirmPin: string) {
    const field = () => new FormControl('', [Validators.required, Validators.minLength(4)]);
    const form = new FormGroup({ pin: field(), confirmPin: field() }, MatchPassword);
    form.controls.pin.setValue(pin);
    form.controls.confirmPin.setValue(confirmPin);
    return form;
  }

  it.each([
    ['12', '13', ['VALIDATE#CPIN#MISMATCH']],
    ['1234', '', ['VALIDATE#CPIN#MISMATCH']],
    ['', '', ['VALIDATE#CPIN#REQUIRED']],
    ['12', '12', ['VALIDATE#CPIN#MINLENGHTINVALID']],
    ['1234', '1234', []],
  ])('"%s" and "%s" list %j under the second field, once it is touched', (pin, confirmPin, messages) => {
    const form = filled(pin, confirmPin);
    const listed = () => messagesOf(form.controls.confirmPin, ValidationMessages.confirmPin);
    expect(listed()).toEqual([]);
    form.markAllAsTouched();
    expect([listed(), form.valid, form.errors]).toEqual([messages, !messages.length, null]);
  });

  it.each([
    ['1235', null],
    ['12', { minlength: expect.anything() }],
  ])('correcting the first field to "%s" leaves the second its own errors', (confirmPin, errors) => {
    const form = filled('1234', confirmPin);
    form.controls.pin.setValue(confirmPin);
    expect([form.controls.confirmPin.errors, form.valid]).toEqual([errors, !errors]);
  });
});
