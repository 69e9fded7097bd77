export type ErrorScreenType =
  'PACKAGE' | 'APIERROR' | 'NOCLINIC' | 'NONETWORK' | 'MAINTENANCE' | 'CONTENTERROR' | 'UNAUTHORIZED' | 'REFUSED';

/** Label keys and picture of one notice. */
export interface ErrorScreen {
  title?: string;
  picture: string;
  heading: string;
  text: string;
  button: string;
  /** The notice offers a way back besides its button. */
  back: boolean;
}

const PICTURES = './assets/icon/service/';

export const ERROR_SCREENS: Record<ErrorScreenType, ErrorScreen> = {
  PACKAGE: {
    title: 'ERRORMODAL#HEADER#TITLE#OOPS',
    picture: `${PICTURES}health_pkg.svg`,
    heading: 'ERRORMODAL#PACKAGE#HEADER#MSG',
    text: 'ERRORMODAL#PACKAGE#SUBHEADER#MSG',
    button: 'ERRORMODAL#PACKAGE#FOOTER#LABEL',
    back: true,
  },
  APIERROR: {
    picture: `${PICTURES}oops.svg`,
    heading: 'ERRORMODAL#OOPS#HEADER#MSG',
    text: 'ERRORMODAL#OOPS#SUBHEADER#MSG',
    button: 'ERRORMODAL#OOPS#FOOTER#LABEL',
    back: true,
  },
  NOCLINIC: {
    title: 'ERRORMODAL#HEADER#TITLE#NOCLINIC',
    picture: `${PICTURES}noclinic.svg`,
    heading: 'ERRORMODAL#NOCLINIC#HEADER#MSG',
    text: 'ERRORMODAL#NOCLINIC#SUBHEADER#MSG',
    button: 'ERRORMODAL#NOCLINIC#FOOTER#LABEL',
    back: true,
  },
  NONETWORK: {
    picture: `${PICTURES}noclinic.svg`,
    heading: 'ERRORMODAL#NONETWORK#HEADER#MSG',
    text: 'ERRORMODAL#NONETWORK#SUBHEADER#MSG',
    button: 'ERRORMODAL#NONETWORK#FOOTER#LABEL',
    back: true,
  },
  MAINTENANCE: {
    picture: `${PICTURES}maintenance.svg`,
    heading: 'ERRORMODAL#MAINTENANCE#HEADER#MSG',
    text: 'ERRORMODAL#MAINTENANCE#SUBHEADER#MSG',
    button: 'ERRORMODAL#MAINTENANCE#FOOTER#LABEL',
    back: true,
  },
  CONTENTERROR: {
    picture: `${PICTURES}maintenance.svg`,
    heading: 'ERRORMODAL#CONTENTERROR#HEADER#MSG',
    text: 'ERRORMODAL#CONTENTERROR#SUBHEADER#MSG',
    button: 'ERRORMODAL#CONTENTERROR#FOOTER#LABEL',
    back: false,
  },
  UNAUTHORIZED: {
    picture: `${PICTURES}oops.svg`,
    heading: 'ERRORMODAL#UNAUTHORIZED#HEADER#MSG',
    text: 'ERRORMODAL#UNAUTHORIZED#SUBHEADER#MSG',
    button: 'ERRORMODAL#UNAUTHORIZED#FOOTER#LABEL',
    back: false,
  },
  REFUSED: {
    picture: `${PICTURES}oops.svg`,
    heading: 'ERRORMODAL#REFUSED#HEADER#MSG',
    text: 'ERRORMODAL#REFUSED#SUBHEADER#MSG',
    button: 'ERRORMODAL#UNAUTHORIZED#FOOTER#LABEL',
    back: true,
  },
};
