/** Source of sign-in, sign-up and device requests. */
export const SOURCE_APP = 'ZU_APP';

export const APPT_TYPE_VIDEO = 'VIDEO';
export const APPT_TYPE_PACKAGE = 'PACKAGE';
export const APPT_TYPE_HOSPITAL = 'HOSPITAL';

/** App-storage key; holds {`enable`: boolean} as JSON text. */
export const BIOMETRIC_AUTH_KEY = 'BIOMETRICAUTH';
/** App-storage key; "true" once the cash-patient alert was dismissed for good. */
export const CASH_PATIENT_ALERT_KEY = 'CASHPATALERTDISMISSED';
/** App-storage key; "true" once the consent notice needn't be shown again. */
export const CONSENT_ALERT_KEY = 'CONSENTALERTDISMISSED';

/** Label key for a failure of which the server says nothing. */
export const GENERAL_MESSAGE = 'ERRORMODAL#OOPS#SUBHEADER#MSG';

export const SELF_RELATION = 'SEL';
export const LOCATION_HOME = 'HOME';
export const LOCATION_OTHER = 'OTHER';
/** No page uses it yet. */
export const POINTS_TYPE_DISCOUNT = 'DISCOUNT';

export const DATE_FORMAT_ISO = 'YYYY-MM-DD';
export const DATE_FORMAT_DMY = 'DD/MM/YYYY';

export const LOAD_STATUS = {
  LOADING: 'Loading',
  LOADED: 'Loaded',
  NODATA: 'No-Data',
  ERROR: 'Error',
} as const;
export type LoadStatus = (typeof LOAD_STATUS)[keyof typeof LOAD_STATUS];

/** The date library's unit for adding, and the one for the start and end of a unit. */
export const TIME_UNITS = {
  SECOND: { add: 'seconds', of: 'second' },
  MINUTE: { add: 'minutes', of: 'minute' },
  HOUR: { add: 'hours', of: 'hour' },
  DAY: { add: 'days', of: 'day' },
  WEEK: { add: 'weeks', of: 'week' },
  MONTH: { add: 'months', of: 'month' },
  YEAR: { add: 'years', of: 'year' },
} as const;
export type TimeUnit = keyof typeof TIME_UNITS;
