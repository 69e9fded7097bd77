/** Name, lower-case country code and dialling code without "+"; the server's own list has no dialling codes. */
export type CountryRow = readonly [name: string, code: string, dialCode?: string];

export interface MobileNumberValue {
  countryCode: CountryRow | undefined;
  mobileNumber: string;
}

/** Tells a drop-down or chooser which fields of its entries to show, report, search and filter. */
export interface SelectOptions {
  /** Shown after a choice, and searched. */
  name: string;
  /** Becomes the value of the input. */
  value: string;
  /** Shown in the chooser's list. */
  choose?: string;
  /** `name` and `choose` hold label keys. */
  translate?: boolean;
  /** Label key of the entry that clears the choice. */
  first?: string;
  /** Compared with `conditionalFieldValue`. */
  filterkey?: string;
  /** Drop-down only: `name` holds a text in several languages, to be read at `key`. */
  locale?: boolean;
  key?: string;
}

/** The same for radio buttons, segments, check boxes and ratings. */
export interface RadioOptions {
  /** Holds the label key of the option. */
  name: string;
  value: string;
  /** Rating only: pictures in place of stars, named by the two fields below. */
  image?: boolean;
  selectedicon?: string;
  unselectedicon?: string;
}
