import type { ValidatorFn } from '@angular/forms';

import type { RadioOptions, SelectOptions } from '../inputs/input.types';

/** One field. Its host may change it in place; the drawn form follows. */
export interface ControlSpec {
  type: 'control';
  name: string;
  /** The start value; the empty text without one. */
  value?: unknown;
  validators?: ValidatorFn[] | null;
  /** A kind of the shared input, or "relation" or "alphanumeric"; "text" without one. */
  input?: string;
  /** Label key. */
  title?: string;
  /** Label key, for a field without title. */
  placeholder?: string;
  /** Label key: what a name is made of, where it isn't letters and spaces. */
  madeOf?: string;
  order?: number;
  /** 6 is half a row. */
  colSize?: number | string;
  /** Carries a value, but isn't drawn. */
  hide?: boolean;
  readonly?: boolean;
  /** A server's way to ask for the required check; the host turns it into a validator. */
  required?: boolean;
  maxLength?: number | null;
  minLength?: number | null;
  /** "YYYY-MM-DD". */
  dateMax?: string;
  radioList?: readonly object[];
  radioOptions?: RadioOptions;
  selectList?: readonly object[];
  selectOptions?: SelectOptions;
  /** The control of the same group whose value filters this one's list. */
  conditionalField?: string;
  hideSearch?: boolean;
  enableRefreshView?: boolean;
  skipCountryCode?: readonly string[];
  /** Asks the host for the password checklist of the control that `strengthKey` names. */
  showPasswordStrength?: boolean;
  strengthKey?: { group: string; name: string };
}

export interface GroupSpec {
  type: 'group';
  name: string;
  /** Label key. */
  title?: string;
  validators?: { validators: ValidatorFn };
  child: ControlSpec[];
}

export type FormDefinition = GroupSpec[];

/** The records server's name for the same. */
export type FormLayout = FormDefinition;
