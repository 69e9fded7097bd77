const ACTION_SHEET = './assets/icon/actionsheet/';
const APPT_PREVIEW = './assets/icon/appt-preview/';
const VIDEO_CALL = `${ACTION_SHEET}videocall.svg`;
const PAY_CHECKIN = `${ACTION_SHEET}paycheckin.svg`;
const WALK_IN = `${APPT_PREVIEW}walkin.svg`;
const HOME_CARE = './assets/icon/homecare_prim.svg';
const GUIDELINES = 'APPTPREVIEW#CONFIRM#CONTENT#APPT_GUIDLINES';

export type IconMap = Readonly<Partial<Record<string, string>>>;

/** By appointment type; `MODE` by payment mode. `APPT_GUIDLINES` holds label keys. */
export const APPT_ACTION_ICONS: Readonly<
  Record<'CHECKIN' | 'APPT_IMAGE' | 'PAY' | 'PAYCHECKIN' | 'APPT_GUIDLINES' | 'MODE', IconMap>
> = {
  CHECKIN: { VIDEO: VIDEO_CALL, HOSPITAL: WALK_IN, CLINIC: WALK_IN, HC: HOME_CARE, N: WALK_IN },
  APPT_IMAGE: {
    VIDEO: `${APPT_PREVIEW}videocam.svg`,
    HOSPITAL: WALK_IN,
    CLINIC: WALK_IN,
    HC: HOME_CARE,
    N: WALK_IN,
  },
  PAY: { VIDEO: VIDEO_CALL, HOSPITAL: PAY_CHECKIN, CLINIC: PAY_CHECKIN, HC: HOME_CARE, N: WALK_IN },
  PAYCHECKIN: { VIDEO: VIDEO_CALL, HOSPITAL: PAY_CHECKIN, CLINIC: PAY_CHECKIN, HC: HOME_CARE, N: WALK_IN },
  APPT_GUIDLINES: {
    VIDEO: GUIDELINES,
    HOSPITAL: GUIDELINES,
    CLINIC: GUIDELINES,
    HC: GUIDELINES,
    N: GUIDELINES,
    F: GUIDELINES,
  },
  MODE: { C: `${ACTION_SHEET}mode_card.svg`, AP: `${ACTION_SHEET}mode_ap.svg`, PW: `${ACTION_SHEET}addpw.svg` },
};

/** The heading of an appointment card by its kind; titles are label keys but "ER consultation". */
export const APPT_TYPE_BADGES: Readonly<Partial<Record<string, { readonly icon: string; readonly title: string }>>> = {
  CLINIC: { icon: `${APPT_PREVIEW}clinic-white.svg`, title: 'APPT#TITLE#CLINIC' },
  VIDEO: { icon: `${APPT_PREVIEW}vc-white.svg`, title: 'APPT#TITLE#VC' },
  ONSPOT: { icon: `${APPT_PREVIEW}vc-white.svg`, title: 'APPT#TITLE#VC#ONSPOT' },
  EXPRESS: { icon: `${APPT_PREVIEW}clinic-white.svg`, title: 'APPT#TITLE#EXPRESS' },
  HLTHPKG: { icon: `${APPT_PREVIEW}packages-white.svg`, title: 'APPT#TITLE#HEALTHPACKAGE' },
  HLTHPKGHC: { icon: `${APPT_PREVIEW}packages-white.svg`, title: 'APPT#TITLE#HEALTHPACKAGE#HOMECARE' },
  HLTHPKGCLINIC: { icon: `${APPT_PREVIEW}packages-white.svg`, title: 'APPT#TITLE#HEALTHPACKAGE#CLINIC' },
  HC: { icon: `${APPT_PREVIEW}hhc-white.svg`, title: 'APPT#TITLE#HHC' },
  ER: { icon: `${APPT_PREVIEW}clinic-white.svg`, title: 'ER consultation' },
};

/** Consult-again and awaiting-service cards in the awaiting list. */
export const AWAITING_ACTION_ICONS: IconMap = {
  LAB: 'assets/icon/actions/lab_white.svg',
  RAD: 'assets/icon/actions/arrow_up_2.svg',
  CONSULT: 'assets/icon/actions/service_white.svg',
};
/** Consult-again and awaiting-service cards outside the awaiting list. */
export const SERVICE_ACTION_ICONS: IconMap = {
  LAB: 'assets/icon/actions/lab_prim.svg',
  RAD: 'assets/icon/actions/arrow_up_2.svg',
  CONSULT: 'assets/icon/actions/service_prim.svg',
};

export const ADD_SERVICE_ICONS_COLORED: IconMap = {
  LBCHM: 'assets/icon/addservice/lab_package_colored.svg',
  RDCHM: 'assets/icon/addservice/radiology_colored.svg',
  CONSULT: 'assets/icon/actions/service_prim.svg',
  LB: 'assets/icon/addservice/lab_package_colored.svg',
  RD: 'assets/icon/addservice/radiology_colored.svg',
};
export const ADD_SERVICE_ICONS: IconMap = {
  LBCHM: 'assets/icon/addservice/lab_package.svg',
  RDCHM: 'assets/icon/addservice/radiology_serv.svg',
  CONSULT: 'assets/icon/actions/service_prim.svg',
  LB: 'assets/icon/addservice/lab_package.svg',
  RD: 'assets/icon/addservice/radiology_serv.svg',
};

/** By notification category, image code of a package row, and "ERROR" for a failed payment; spelt as the server does. */
export const NOTIFICATION_ICONS: IconMap = {
  VIDEO: './assets/icon/appt-preview/video.svg',
  HOSPITAL: PAY_CHECKIN,
  CLINIC: PAY_CHECKIN,
  INFO: './assets/icon/info_prim.svg',
  SUCCESS: './assets/icon/check_circle.svg',
  ERROR: './assets/icon/notification/error.svg',
  ANNOUNCEMENT: './assets/icon/notification/announcement.svg',
  announcement: './assets/icon/notification/announcement.svg',
  lABCLR: './assets/icon/lab_clr.svg',
  MEDICALREPORT: './assets/icon/medical_report_clr.svg',
  UPDATES: './assets/icon/notification/updates.svg',
};

/** By card type; any other type has the "DEFAULT" icon. */
export const CARD_BRAND_ICONS: Readonly<Partial<Record<string, { readonly icon: string }>>> & {
  readonly DEFAULT: { readonly icon: string };
} = {
  AMEX: { icon: './assets/icon/cards/ae.svg' },
  VISA: { icon: './assets/icon/cards/visa.svg' },
  MASTERCARD: { icon: './assets/icon/cards/mastercard.svg' },
  MADA: { icon: './assets/icon/cards/mada.svg' },
  DEFAULT: { icon: './assets/icon/cards/othercards.svg' },
};

/** By normalcy type. */
export const TREND_ARROW_ICONS: IconMap = {
  H: 'assets/icon/trends/arrow_up_1.svg',
  HH: 'assets/icon/trends/arrow_up_2.svg',
  HHH: 'assets/icon/trends/arrow_up_3.svg',
  L: 'assets/icon/trends/arrow_down_1.svg',
  LL: 'assets/icon/trends/arrow_down_2.svg',
  LLL: 'assets/icon/trends/arrow_down_3.svg',
  N: 'assets/icon/trends/normal.svg',
};
