export type State =
  | 'LOADING'
  | 'APPGRPSIGNIN'
  | 'CHOOSE'
  | 'SIGNUP'
  | 'SIGNUPOTP'
  | 'SIGNINOTP'
  | 'SIGNINPASS'
  | 'FORGETPASS'
  | 'FORGETPASSOTP'
  | 'FORGETPASSNEWPASS'
  | 'UPDATEPASS'
  | 'VERIFYDEVICE';

/** Tells the sign-in page that its work is done. */
export interface NavigationEvent {
  isSkiped: boolean;
  getBiometric: boolean;
  /** An action code for the home page. */
  navigate?: string;
}
