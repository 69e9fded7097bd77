/** A choice of a form: the label key shown and the code stored. */
export interface FormOption {
  readonly name: string;
  readonly value: string;
}

export const BILLING_OPTIONS: readonly FormOption[] = [
  { name: 'PAT_REGISTRATION#FORM#BILLING_OPT#CASH', value: 'C' },
  { name: 'PAT_REGISTRATION#FORM#BILLING_OPT#INSURANCE', value: 'X' },
];

/** Visitors are offered only where registration accepts them. */
export const CITIZEN_OPTIONS: readonly (FormOption & { readonly display: boolean })[] = [
  { name: 'PAT_REGISTRATION#FORM#CITIZEN_OPT#YES', value: 'N', display: true },
  { name: 'PAT_REGISTRATION#FORM#CITIZEN_OPT#NO', value: 'INT', display: true },
  { name: 'PAT_REGISTRATION#FORM#CITIZEN_OPT#VISITOR', value: 'V', display: false },
];

export const REQUESTED_BY_PRACTITIONER_OPTIONS: readonly FormOption[] = [
  { name: 'HOMECARE#SERVICE#FORM#SERVICE#DETAILS#REQBYPRAC#YES', value: 'Y' },
  { name: 'HOMECARE#SERVICE#FORM#SERVICE#DETAILS#REQBYPRAC#NO', value: 'N' },
];

/** The input keeps the tick in `checked`, so a form works on its own copy. */
export const VISITOR_CHECKBOX: readonly { readonly name: string; readonly checked: boolean }[] = [
  { name: 'PAT_REGISTRATION#FORM#VISITOR', checked: false },
];

export interface RatingOption {
  /** Plain text, no label key. */
  readonly name: string;
  readonly value: number;
  readonly selectedicon: string;
  readonly unselectedicon: string;
}
export const RATING_OPTIONS: readonly RatingOption[] = ['Too Bad', 'Bad', 'Good', 'Very Good', 'Excellent'].map(
  (name, index) => ({
    name,
    value: index + 1,
    selectedicon: `./assets/icon/rating/${index + 1}_selected.svg`,
    unselectedicon: `./assets/icon/rating/${index + 1}_unselected.svg`,
  }),
);

export const PACKAGE_MODE_OPTIONS: readonly (FormOption & {
  readonly value: 'CLINIC' | 'HOMECARE';
  readonly icon: string;
})[] = [
  { name: 'HEALTHPKG#BUTTON#HEAD#REQCLINIC', value: 'CLINIC', icon: './assets/icon/clinicpackage.svg' },
  { name: 'HEALTHPKG#BUTTON#HEAD#REQHOME', value: 'HOMECARE', icon: './assets/icon/homepackage.svg' },
];

/** From Monday. */
export const WEEK_DAYS: readonly { readonly day: string; readonly name: string; readonly nameShort: string }[] = [
  { day: 'mon', name: 'Monday', nameShort: 'M' },
  { day: 'tue', name: 'Tuesday', nameShort: 'T' },
  { day: 'wed', name: 'Wednesday', nameShort: 'W' },
  { day: 'thu', name: 'Thursday', nameShort: 'T' },
  { day: 'fri', name: 'Friday', nameShort: 'F' },
  { day: 'sat', name: 'Saturday', nameShort: 'S' },
  { day: 'sun', name: 'Sunday', nameShort: 'S' },
];

/** From Sunday. */
export const WEEK_DAY_INITIALS: readonly { readonly key: string; readonly text: string }[] = [
  { key: 'sun', text: 'S' },
  { key: 'mon', text: 'M' },
  { key: 'tue', text: 'T' },
  { key: 'wed', text: 'W' },
  { key: 'thu', text: 'T' },
  { key: 'fri', text: 'F' },
  { key: 'sat', text: 'S' },
];
