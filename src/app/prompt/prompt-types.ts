import {
  alertCircleOutline,
  callOutline,
  informationCircleOutline,
  locationOutline,
  warningOutline,
} from 'ionicons/icons';
import { fileOf } from '../shared/widgets/named-icons';
import { FacilityDetailsComponent } from './bodies/facility-details.component';
import { LocationCheckComponent } from './bodies/location-check.component';
import { PolicyCardComponent } from './bodies/policy-card.component';
import { PromptPolicySummaryComponent } from './bodies/policy-summary.component';
import { VideoTermsComponent } from './bodies/video-terms.component';
import type { PromptControl, PromptInputs, PromptType } from './prompt.types';

const WARNING = { src: warningOutline, tone: 'warning' } as const;
const ERROR = { src: alertCircleOutline, tone: 'danger' } as const;
const TONES = ['warning', 'success', 'danger'] as const;

const PROMPT_TYPES: Readonly<Record<string, (inputs: PromptInputs) => PromptType>> = {
  PEXPIRED: (inputs) => {
    const { buttonLabel, hideNoButton } = inputs.policyDetails?.promptLabels ?? {};
    const yes = { label: buttonLabel || 'btn_proceed_with_cash_yes_ins_expires', answer: 'INEXCWCASH' };
    const no = { label: 'btn_proceed_with_cash_no_ins_expires', outlined: true } as const;
    return {
      ...policyPrompt(inputs, hideNoButton ? [yes] : [yes, no]),
      icon: { src: './assets/icon/insurance/expired.svg', tone: 'warning' },
      insists: true,
    };
  },
  CANPAYCASH: (inputs) => ({
    ...policyPrompt(inputs, [
      { label: 'btn_proceed_with_ins_yes', answer: 'CWINS' },
      { label: 'btn_proceed_with_cash_yes', answer: 'CWCASH', outlined: true },
    ]),
    title: 'APPT#MODAL#VERIFY#CANPAYCASH#HEADER',
    icon: { src: './assets/icon/insurance/covered.svg', tone: 'success' },
    insists: true,
  }),
  POLICYNVFDATE: () => ({
    title: 'POLICYNVFDATE#HEADER#POLICYNVFDATE',
    icon: { src: informationCircleOutline },
    text: 'POLICYNVFDATE#MSG#NOTVALID#DATE',
    body: PolicyCardComponent,
    controls: [
      { label: 'POLICYNVFDATE#BUTTON#SELECTEARLYDATE', answer: 'NAVBACK' },
      { label: 'POLICYNVFDATE#BUTTON#CANCELAPPT', answer: 'NEW', outlined: true, danger: true },
    ],
    closeWord: 'STAYINPAGE',
    insists: true,
  }),
  FETCHINSCONFIRM: ({ policyDetails }) => ({
    title: 'POLICYINFO#HEADER#FETCHINSCONFIRM',
    controls: [],
    ...(policyDetails && {
      body: PromptPolicySummaryComponent,
      declaration: true,
      controls: [{ label: 'REGISTER#PAT#INS#BUTTON#REGISTER', answer: 'ACCEPT' }],
    }),
  }),
  FETCHINSERROR: ({ errorInfo }) => ({
    title: 'INSURANCE#LABEL#ELIGIBILITY#CHECK',
    picture: './assets/icon/insurance/failure.svg',
    heading: 'REGISTER#INS#FETCH#TITLE',
    text: errorMessageOf(errorInfo) || 'REGISTER#INS#FETCH#SUBHEADER',
    callStrip: 'REGISTER#INS#FETCH#MSG',
    controls: [
      { label: 'REGISTER#INS#FETCH#BUTTON#CONTINUE#WITH#CASH', answer: 'CASH' },
      { label: 'REGISTER#INS#FETCH#BUTTON#GO#BACK', outlined: true },
    ],
  }),
  MANAGEINSERROR: ({ errorInfo }) => ({
    title: 'ttl_insurance',
    picture: './assets/icon/insurance/policy_manage.svg',
    heading: errorMessageOf(errorInfo) || 'MANAGEPOLICY#DETAIL#INS#FETCH#MSG#NO#INSURANCE',
    callStrip: 'REGISTER#INS#FETCH#MSG',
    controls: [],
  }),
  REMOVEINSURANCE: () => ({
    title: 'MANAGEPOLICY#DETAIL#HEADER#CHANGE#FINANCIAL',
    icon: WARNING,
    text: 'MANAGEPOLICY#DETAIL#MSG#CHANGE#FINANCIAL',
    controls: [
      { label: 'MANAGEPOLICY#DETAIL#MSG#CHANGE#FINANCIAL#REMOVE', answer: 'CASH' },
      { label: 'MANAGEPOLICY#DETAIL#MSG#CHANGE#FINANCIAL#GOBACK', outlined: true },
    ],
  }),
  DUREVIZCONSENT: ({ header = '', label, enableDontShowAgain }) => {
    const agree = { label: 'DUREVIZCONSENT#MODAL#BTN#AGREE#CONTINUE', answer: 'CONTINUE' };
    const never = {
      label: 'DUREVIZCONSENT#MODAL#FOOTER#BTN#DONTSHOWAGAIN',
      outlined: true,
      dontShowAgain: true,
    } as const;
    return {
      title: header,
      icon: { src: './assets/icon/dureviz/dureviz_color.svg' },
      text: label,
      controls: enableDontShowAgain ? [agree, never] : [agree],
    };
  },
  CONSENTCONFIRM: () => ({
    title: 'SIGNUP#MODAL#HEADER#CONSENTCONFIRM',
    icon: { ...ERROR, tone: 'warning' },
    text: 'SIGNUP#MODAL#SUBHEADER#CONSENTCONFIRM',
    controls: [
      { label: 'SIGNUP#MODAL#BTN#CONTINUE', answer: 'CONTINUE' },
      { label: 'SIGNUP#MODAL#BTN#AGREE#ENROLL', answer: 'ENROLL', outlined: true },
    ],
  }),
  REGISTERCONSENT: () => ({
    title: 'MANAGEPOLICY#HEADER#CONSENT',
    declaration: true,
    controls: [{ label: 'REGISTER#CONSENT#BUTTON#CONTINUE', answer: 'CONFIRMREGISTER' }],
    noCloseControl: true,
  }),
  VCTC: () => ({
    title: 'VIDEO#CONSULTATION#LABEL#VC#TC',
    body: VideoTermsComponent,
    controls: [{ label: 'VIDEO#CONSULTATION#TC#BTN#AGREE#CONTINUE', answer: 'AGREE' }],
  }),
  CONFIRMAPPT: () => ({
    title: 'CONFIRMAPPT#HEADER#CONFIRMAPPT',
    picture: './assets/icon/booking/checkin.svg',
    heading: 'CONFIRMAPPT#CONSENT#MESSAGE#TITLE',
    text: 'CONFIRMAPPT#CONSENT#MESSAGE#SUBTITLE',
    controls: [
      { label: 'CONFIRMAPPT#CONSENT#BUTTON#CONTINUE', answer: 'CONFIRM' },
      { label: 'CONFIRMAPPT#CONSENT#BUTTON#GOBACK', outlined: true },
    ],
  }),
  REGISTERERROR: ({ errorInfo }) => ({
    title: textAt(errorInfo, 'errorTitle') || 'REGISTERERROR#HEADER#ERROR#REGISTER',
    icon: ERROR,
    text: textAt(errorInfo, 'errorLabel') || 'REGISTER#PAT#ERROR#SUBHEADER',
    controls: [{ label: 'LINKPATIENT#BTN#LABEL', answer: 'LINKPAT' }],
    help: { text: 'LINKPATIENT#MSG#LABEL', marked: true },
  }),
  WEAKPASSWORDALERT: () => ({
    title: 'SIGNIN#MODAL#HEADER#WEAKPASSWORD',
    icon: { src: informationCircleOutline },
    text: 'SIGNIN#CONTENT#MESSAGE#WEAKPASSWORD',
    controls: [{ label: 'SIGNIN#CONTENT#BUTTON#WEAKPASSWORD', answer: 'UPDATEPASS' }],
    noCloseControl: true,
  }),
  SPECIALCASEERROR: ({ errorInfo }) => {
    const errorLabel = fieldOf(errorInfo, 'errorLabel');
    const color = textAt(errorLabel, 'color') || 'warning';
    return {
      title: textAt(errorLabel, 'header') || 'ERROR#MODAL#HEADER#SPECIALCASEERROR',
      icon: {
        src: fileOf(textAt(errorLabel, 'icon') || 'alert-circle-outline'),
        tone: TONES.find((tone) => tone === color),
        color,
      },
      text: textAt(errorLabel, 'message') || 'ERROR#CONTENT#MESSAGE#SPECIALCASEERROR',
      controls: [{ label: 'ERROR#BUTTON#MESSAGE#SPECIALCASEERROR', answer: 'CONTINUE' }],
      help: { text: 'ERROR#ALERT#MESSAGE#SPECIALCASEERROR' },
    };
  },
  RESCHEDULEOVERLAP: ({ label = '', message }) => ({
    title: label,
    icon: WARNING,
    text: message,
    controls: [{ label: 'UNABLE#TO#RESCHEDULE#CANCEL#CALL', dials: true }],
  }),
  CHECKINLOCATION: () => ({
    title: 'APPT#LABEL#VERIFY#LOCATION',
    picture: './assets/icon/booking/location.svg',
    heading: 'APPT#LABEL#VERIFY#LOCATION',
    body: LocationCheckComponent,
    controls: [],
  }),
  CHECKINLOCATIONERROR: () => ({
    title: 'APPT#MODAL#VERIFY#LOCATION#HEADER',
    icon: WARNING,
    text: 'APPT#LABEL#VERIFY#LOCATION#MESSAGE',
    controls: [{ label: 'APPT#BUTTON#VERIFY#LOCATION#TRYAGAIN', answer: 'RETRY' }],
  }),
  FACILITYDTL: () => ({
    title: 'CLINICDETAILS#MODAL#HEADER',
    body: FacilityDetailsComponent,
    controls: [
      { label: 'CLINICDETAILS#BUTTON#HEAD#BOOKAPPT', answer: 'BOOKAPPT' },
      {
        label: 'CLINICDETAILS#BUTTON#HEAD#CONTACTUS',
        answer: 'CALL',
        outlined: true,
        small: true,
        icon: callOutline,
        hiddenBy: 'HIDECLINICCALLUS',
      },
      {
        label: 'CLINICDETAILS#BUTTON#HEAD#GETNAV',
        answer: 'NAVIGATE',
        outlined: true,
        small: true,
        icon: locationOutline,
        hiddenBy: 'HIDECLINICNAVIGATE',
      },
    ],
    insists: true,
  }),
  DELETESAVEDCARD: () => ({
    title: 'DELETESAVEDCARD#HEADER#DELETESAVEDCARD',
    icon: WARNING,
    text: 'DELETESAVEDCARD#MSG#DELETE',
    controls: [
      { label: 'DELETESAVEDCARD#BUTTON#DELETE', answer: 'DELETE' },
      { label: 'DELETESAVEDCARD#BUTTON#CANCEL', answer: 'CANCEL', outlined: true },
    ],
  }),
};

/** A type that nobody knows is a policy prompt without controls, which can still be closed. */
export function promptTypeOf(inputs: PromptInputs): PromptType {
  return Object.hasOwn(PROMPT_TYPES, inputs.type) ? PROMPT_TYPES[inputs.type](inputs) : policyPrompt(inputs, []);
}

/** The server words it. A policy that the patient can manage has controls of its own. */
function policyPrompt({ policyDetails }: PromptInputs, controls: PromptControl[]): PromptType {
  const { header, title, subtitle } = policyDetails?.promptLabels ?? {};
  return {
    title: header || 'ttl_insurance',
    heading: title,
    text: subtitle,
    controls: policyDetails?.canManageInsurance
      ? [
          { label: 'btn_proceed_with_cash_text_ins_expires', answer: 'INEXCWCASH' },
          { label: 'btn_update_insurance', answer: 'UPDATEINSURANCE', outlined: true },
        ]
      : controls,
  };
}

/** The server says which of its messages are meant for the patient. */
function errorMessageOf(errorInfo: unknown): string {
  const data = fieldOf(errorInfo, 'data');
  return fieldOf(data, 'displayErrorMessage') === true ? textAt(data, 'message') : '';
}

function fieldOf(record: unknown, name: string): unknown {
  return (record as Record<string, unknown> | null | undefined)?.[name];
}

function textAt(record: unknown, name: string): string {
  const value = fieldOf(record, name);
  return typeof value === 'string' ? value : '';
}
