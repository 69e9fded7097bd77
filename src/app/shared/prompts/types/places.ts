import { locationOutline } from 'ionicons/icons';

import { MISPLACED } from '../../../core/device/check-in-place';
import { type PromptRows, WARNING } from './parts';

const nearClinic = () => import('../bodies/near-clinic.component').then((file) => file.NearClinicComponent);

/** Where the patient is, at a check-in and before an emergency visit. */
export const PLACES: PromptRows = {
  CHECKINLOCATION: () => ({
    title: 'APPT#LABEL#VERIFY#LOCATION',
    picture: './assets/icon/booking/location.svg',
    heading: 'APPT#LABEL#VERIFY#LOCATION',
    body: () => import('../bodies/location-check.component').then((file) => file.LocationCheckComponent),
    controls: [],
  }),
  CHECKINLOCATIONERROR: ({ message = MISPLACED.AWAY }) => ({
    title: 'APPT#MODAL#VERIFY#LOCATION#HEADER',
    icon: WARNING,
    text: message,
    controls: [{ label: 'APPT#BUTTON#VERIFY#LOCATION#TRYAGAIN', answer: 'RETRY' }],
  }),
  LOCATIONREQUEST: ({ message = 'ERVISIT#MODAL#LABEL#LOCATIONREQUIRED#MESSAGE' }) => ({
    title: 'ERVISIT#MODAL#HEADER#LOCATIONREQUIRED',
    icon: WARNING,
    heading: 'ERVISIT#MODAL#LABEL#LOCATIONREQUIRED#ENABLE',
    text: message,
    controls: [{ label: 'ERVISIT#MODAL#BUTTON#LOCATIONREQUIRED#ENABLE', answer: 'LOCATIONREQUEST' }],
    insists: true,
  }),
  LOCATIONCONFIRM: () => ({
    title: 'ERVISIT#MODAL#HEADER#CONFIRMLOCATION',
    icon: { src: locationOutline },
    body: nearClinic,
    controls: [{ label: 'ERVISIT#MODAL#LOCATION#PROCEED', answer: 'LOCATIONCONFIRM' }],
    insists: true,
  }),
  LOCATIONCONFIRMANDNOEMR: () => ({
    title: 'ERVISIT#MODAL#HEADER#CONFIRMLOCATION',
    icon: WARNING,
    body: nearClinic,
    controls: [{ label: 'ERVISIT#MODAL#BUTTON#TRY#AGAIN', answer: 'LOCATIONCONFIRMANDNOEMR' }],
    insists: true,
  }),
  LOCATIONOUTSIDE: () => ({
    title: 'ERVISIT#MODAL#HEADER#OUTSIDECLINIC',
    icon: WARNING,
    heading: 'ERVISIT#MODAL#LABEL#OUTSIDECLINIC',
    text: 'ERVISIT#MODAL#LABEL#OUTSIDECLINIC#MESSAGE',
    controls: [{ label: 'ERVISIT#MODAL#BUTTON#OUTSIDECLINIC', answer: 'LOCATIONOUTSIDE' }],
    insists: true,
  }),
  ERLOCATIONERROR: () => ({
    title: 'ERVISIT#MODAL#HEADER#LOCATIONREQUIRED',
    icon: WARNING,
    heading: 'ERVISIT#MODAL#HEADER#ERLOCATIONERROR',
    text: 'ERVISIT#MODAL#MESSAGE#ERLOCATIONERROR',
    controls: [{ label: 'ERVISIT#MODAL#BUTTON#ERLOCATIONERROR', answer: 'RETRYLOCATIONCHECK' }],
    insists: true,
  }),
  PATIENTACTIVEERVISIT: () => ({
    title: 'ERVISIT#MODAL#HEADER#ACTIVEERVISIT',
    icon: WARNING,
    text: 'ERVISIT#MODAL#LABEL#ACTIVEERVISIT#MESSAGE',
    controls: [
      { label: 'ERVISIT#MODAL#BUTTON#ACTIVEERVISIT#CONTINUEASNEW', answer: 'NEWPATIENT' },
      { label: 'ERVISIT#MODAL#BUTTON#ACTIVEERVISIT#CLOSE', answer: 'VIEWACTIVE', outlined: true },
    ],
    insists: true,
  }),
};
