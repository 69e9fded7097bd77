import { type AbstractControl, type ValidationErrors, type ValidatorFn, Validators } from '@angular/forms';
import type { ControlSpec, FormDefinition } from '../../shared/forms/form-definition';
import { mobileNumberValidator } from '../../shared/forms/mobile-number.validator';
import { MatchPassword } from '../../shared/forms/password-validators';

export interface ConsentItem {
  /** Label key. */
  name: string;
  checked: boolean;
}

const SIGNUP_MANDATORY_CONSENT: ConsentItem[] = [{ name: 'SIGNUP#MOBILE#VALUE#MANCONSENT', checked: true }];
const SIGNUP_OPTIONAL_CONSENT: ConsentItem[] = [{ name: 'SIGNUP#CONSENT#MSG#DECLARE', checked: true }];

const REQUIRED = [Validators.required];
const MOBILE = [Validators.required, mobileNumberValidator];
const NAME = [Validators.required, latinNameValidator];
const EMAIL = [Validators.required, Validators.email];
/** How `NAME` is drawn. */
const ONE_WORD = { colSize: 6, madeOf: 'VALIDATE#NAME#LATINWORD' };

const CODE_CONTROLS = [
  hidden('txid', REQUIRED),
  hidden('resendTimeout'),
  hidden('resendCount'),
  control('otp', 'otp', [Validators.required, Validators.minLength(6), Validators.maxLength(6)]),
];
const PASSWORD = control('password', 'password', REQUIRED, { placeholder: 'PLH#SIGNIN#MOBILE#LABEL#PASSWORD' });

export const checkObj = group('check', [
  control('phonenumber', 'mobile_input', MOBILE, { title: 'SIGNIN#MOBILE#LABEL#MOBILENUMBER' }),
  hidden('enteredMobile'),
]);
export const signupOtpObj = group('signupotp', [hidden('phonenumber', REQUIRED), ...CODE_CONTROLS]);
export const signinOtpObj = group('signinotp', [hidden('phonenumber', REQUIRED), ...CODE_CONTROLS]);
export const signinPassObj = group('signinpass', [hidden('phonenumber', REQUIRED), PASSWORD]);
export const resetPassObj = group('resetpass', [
  control('email', 'email', EMAIL, { placeholder: 'PLH#RESET#PASS#LABEL#EMAIL' }),
]);
export const resetPassOtpObj = group('resetpassotp', [hidden('email', EMAIL), ...CODE_CONTROLS]);
export const adminSigninObj = group('adminsignin', [
  control('phonenumber', 'mobile_input', REQUIRED, { title: 'SIGNUP#MOBILE#LABEL#PHONENUMBER' }),
  { ...PASSWORD, title: 'SIGNIN#MOBILE#LABEL#PASSWORD' },
]);
export const verifyDeviceObj = group('verifyDevice', [
  hidden('maskedEmail'),
  hidden('actemail', REQUIRED),
  control('email', 'email', EMAIL, { placeholder: 'SIGNIN#MOBILE#VERIFYDEVICE#EMAIL' }),
  { ...hidden('checkCount'), value: 3 },
]);

export function signupObj(strength: ValidatorFn): FormDefinition {
  const controls = [
    hidden('phonenumber', MOBILE),
    control('firstname', 'name', NAME, { title: 'SIGNUP#MOBILE#LABEL#FIRSTNAME', ...ONE_WORD }),
    control('lastname', 'name', NAME, { title: 'SIGNUP#MOBILE#LABEL#LASTNAME', ...ONE_WORD }),
    control('email', 'email', EMAIL, { title: 'SSOSIGNUP#MOBILE#LABEL#EMAIL' }),
    ...newPassword('signup', strength, ['SSOSIGNUP#FORM#LABEL#NEW_PWD', 'SSOSIGNUP#FORM#LABEL#REENTER_PWD']),
    { ...hidden('mandatoryConsent', REQUIRED), value: SIGNUP_MANDATORY_CONSENT },
    control('optionalConsent', 'checkbox', null, {
      value: SIGNUP_OPTIONAL_CONSENT,
      radioList: SIGNUP_OPTIONAL_CONSENT,
      radioOptions: { name: 'name', value: 'value' },
    }),
  ];
  return group('signup', controls, MatchPassword);
}

export function resetPassNewPassObj(strength: ValidatorFn): FormDefinition {
  const name = 'resetpassnewpass';
  return group(
    name,
    [hidden('email', EMAIL), hidden('token', REQUIRED), ...newPassword(name, strength)],
    MatchPassword,
  );
}

export function updateWeakPassObj(strength: ValidatorFn): FormDefinition {
  return group('weakpass', newPassword('weakpass', strength), MatchPassword);
}

/** One word of the letters A to Z: the provider takes no other names. */
function latinNameValidator({ value }: AbstractControl<string | null>): ValidationErrors | null {
  return /^[A-Za-z]*$/.test(value ?? '') ? null : { validName: true, latinWord: true };
}

function newPassword(
  groupName: string,
  strength: ValidatorFn,
  [title, againTitle] = ['RESRT#FORM#LABEL#NEW_PWD', 'RESET#FORM#LABEL#REENTER_PWD'],
): ControlSpec[] {
  return [
    control('pin', 'password', [Validators.required, strength], { title }),
    control('confirmPin', 'password', REQUIRED, {
      title: againTitle,
      showPasswordStrength: true,
      strengthKey: { group: groupName, name: 'pin' },
    }),
  ];
}

function group(name: string, child: ControlSpec[], validators?: ValidatorFn): FormDefinition {
  return [{ type: 'group', name, child, validators: validators && { validators } }];
}

function control(name: string, input: string, validators: ValidatorFn[] | null, more: Partial<ControlSpec> = {}) {
  return { type: 'control', name, input, validators, ...more } satisfies ControlSpec;
}

function hidden(name: string, validators: ValidatorFn[] | null = null): ControlSpec {
  return control(name, 'text', validators, { hide: true });
}
