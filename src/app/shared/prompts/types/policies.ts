import { informationCircleOutline } from 'ionicons/icons';

import type { PromptControl, PromptInputs, PromptType } from '../prompt.types';
import { DELETION, type PromptRows, WARNING, errorMessageOf } from './parts';

const policyCard = () => import('../bodies/policy-card.component').then((file) => file.PolicyCardComponent);

/** Insurance, and what its end means for a booking. */
export const POLICIES: PromptRows = {
  PEXPIRED: (inputs) => {
    const { buttonLabel, hideNoButton } = inputs.policyDetails?.promptLabels ?? {};
    const yes = { label: buttonLabel || 'btn_proceed_with_cash_yes_ins_expires', answer: 'INEXCWCASH' };
    const no = { label: 'btn_proceed_with_cash_no_ins_expires', outlined: true } as const;
    const prompt = policyPrompt(inputs, String(hideNoButton) === 'true' ? [yes] : [yes, no]);
    return {
      ...prompt,
      text: hasQuestion(inputs) ? prompt.text : 'lbl_insurance_applied_failure',
      icon: { src: './assets/icon/insurance/expired.svg', tone: 'warning' },
      insists: true,
    };
  },
  CANPAYCASH: (inputs) => ({
    ...policyPrompt(inputs, [
      { label: hasQuestion(inputs) ? 'btn_proceed_with_ins_yes' : 'CHOOSE_PAY#LABEL#INSURANCE', answer: 'CWINS' },
      {
        label: hasQuestion(inputs) ? 'btn_proceed_with_cash_yes' : 'CHOOSE_PAY#LABEL#CASH',
        answer: 'CWCASH',
        outlined: true,
      },
    ]),
    title: 'APPT#MODAL#VERIFY#CANPAYCASH#HEADER',
    icon: { src: './assets/icon/insurance/covered.svg', tone: 'success' },
    insists: true,
  }),
  POLICYNVFDATE: () => ({
    title: 'POLICYNVFDATE#HEADER#POLICYNVFDATE',
    icon: { src: informationCircleOutline },
    text: 'POLICYNVFDATE#MSG#NOTVALID#DATE',
    body: policyCard,
    controls: [
      { label: 'POLICYNVFDATE#BUTTON#SELECTEARLYDATE', answer: 'NAVBACK' },
      { label: 'POLICYNVFDATE#BUTTON#CANCELAPPT', answer: 'NEW', outlined: true, danger: true },
    ],
    closeWord: 'STAYINPAGE',
    insists: true,
  }),
  /** The same for a visit now, which can't go to an earlier day. */
  POLICYENDED: () => ({
    title: 'POLICYNVFDATE#HEADER#POLICYNVFDATE',
    icon: { src: informationCircleOutline },
    text: 'lbl_insurance_applied_failure',
    body: policyCard,
    controls: [{ label: 'btn_proceed_with_cash_text_ins_expires', answer: 'CWCASH' }],
    insists: true,
  }),
  DRRECINSURANCEEXPIRE: () => ({
    title: 'DRREC#MODAL#HEADER#INSURANCE#EXPIRED',
    icon: { src: informationCircleOutline },
    text: 'DRREC#POLICYNVFDATE#MSG#NOTVALID#DATE',
    body: policyCard,
    controls: [{ label: 'DRREC#POLICYNVFDATE#BUTTON#CONTINUE', answer: 'NAVBACK' }],
  }),
  DRRECPROCEEDASCASH: ({ patientName }) => ({
    title: 'DRREC#MODAL#HEADER#CONFIRM#CASH',
    icon: WARNING,
    patientName,
    text: 'DRREC#POP#SERVICE#MSG#REJECT',
    controls: [{ label: 'DRREC#POP#SERVICE#BUTTON#CONTINUE', answer: 'PROCEED' }],
  }),
  FETCHINSCONFIRM: ({ policyDetails }) => ({
    title: 'POLICYINFO#HEADER#FETCHINSCONFIRM',
    controls: [],
    ...(policyDetails && {
      body: () => import('../bodies/policy-summary.component').then((file) => file.PromptPolicySummaryComponent),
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
    icon: DELETION,
    text: 'MANAGEPOLICY#DETAIL#MSG#CHANGE#FINANCIAL',
    controls: [
      { label: 'MANAGEPOLICY#DETAIL#MSG#CHANGE#FINANCIAL#REMOVE', answer: 'CASH', danger: true },
      { label: 'MANAGEPOLICY#DETAIL#MSG#CHANGE#FINANCIAL#GOBACK', outlined: true },
    ],
  }),
};

/** Without the server's words "Yes" and "No" would stand alone. */
function hasQuestion({ policyDetails }: PromptInputs): boolean {
  const { title, subtitle } = policyDetails?.promptLabels ?? {};
  return !!(title || subtitle);
}

/** The server words it. A policy that the patient can manage has controls of its own. */
export function policyPrompt({ policyDetails }: PromptInputs, controls: PromptControl[]): PromptType {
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
