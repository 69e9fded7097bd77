import { informationCircleOutline } from 'ionicons/icons';

import { fileOf } from '../../widgets/named-icons';
import { ERROR, type PromptRows, WARNING, fieldOf, textAt } from './parts';

const TONES = ['warning', 'success', 'danger'] as const;

/** What went wrong or stands in the way. */
export const NOTICES: PromptRows = {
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
  FETCHCOUPONERROR: ({ errorInfo }) => ({
    title: 'COUPON#MODAL#HEADER#ERRORCOUPON',
    icon: WARNING,
    text: 'COUPON#MSG#FETCHCOUPONERROR',
    parameters: errorInfo as Record<string, unknown> | null | undefined,
    controls: [{ label: 'COUPON#FETCHCOUPONERROR#CALL', dials: true }],
  }),
  NOPACKAGEFOUND: () => ({
    title: 'PKG#MODAL#HEADER#NOPACKAGEFOUND',
    icon: WARNING,
    text: 'PKG#MSG#NOPACK#FOUND',
    controls: [{ label: 'PKG#NOPACK#FOUND#CALL', dials: true }],
  }),
  RESCHEDULEOVERLAP: ({ label = '', message }) => ({
    title: label,
    icon: WARNING,
    text: message,
    controls: [{ label: 'UNABLE#TO#RESCHEDULE#CANCEL#CALL', dials: true }],
  }),
  ONGOINGCONSULT: () => ({
    title: 'ONGOINGCONSULT#HEADER#ONGOINGCONSULT',
    icon: ERROR,
    heading: 'ONGOINGCONSULT#PAT#ERROR#SUBHEADER1',
    text: 'ONGOINGCONSULT#PAT#ERROR#SUBHEADER2',
    controls: [
      { label: 'ONGOINGCONSULT#OPTION#BUTTON#REJOIN', answer: 'REJOIN' },
      { label: 'ONGOINGCONSULT#OPTION#BUTTON#NEW', answer: 'NEW', outlined: true },
    ],
  }),
  ONSPOTFOLLOWMSG: () => ({
    title: 'ONSPOT#FOLLOWUP#DOCTOR#UNAVAILABLE',
    icon: WARNING,
    text: 'ONSPOT#FOLLOWUP#DOCTOR#UNAVAILABLE#MSG',
    controls: [
      { label: 'ONSPOT#FOLLOWUP#DOCTOR#UNAVAILABLE#CTN#WITH#INSCON', answer: 'CONTINUEWITHINSCON' },
      {
        label: 'ONSPOT#FOLLOWUP#DOCTOR#UNAVAILABLE#BOOK#VC',
        answer: 'BOOKVC',
        outlined: true,
        hiddenBy: 'HIDEONSPOTBOOKVIDEOCONSULTATION',
      },
    ],
  }),
};
