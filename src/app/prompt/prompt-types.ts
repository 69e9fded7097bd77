import { callOutline, informationCircleOutline, locationOutline, warningOutline } from 'ionicons/icons';
import { FacilityDetailsComponent } from './bodies/facility-details.component';
import { LocationCheckComponent } from './bodies/location-check.component';
import { PolicyCardComponent } from './bodies/policy-card.component';
import { VideoTermsComponent } from './bodies/video-terms.component';
import type { PromptControl, PromptInputs, PromptType } from './prompt.types';

const WARNING = { src: warningOutline, tone: 'warning' } as const;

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
