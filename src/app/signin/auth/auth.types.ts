import type { SignInPayload, SsoCredentials, UserSession } from '../../core/session/session.types';

export interface SignInOptions {
  countryCode?: string;
  mobile?: string;
  /** The PIN. */
  secret?: string;
  /** The one-time code; null leaves it out. */
  otp?: string | null;
  isAdmin?: boolean;
  txId?: string | null;
  /** User name that a sibling app of the same provider shared. */
  durevizId?: string | null;
  /** No loader. */
  background?: boolean;
  /** No message on failure; as `background` unless given. */
  isToastBlock?: boolean;
}

/** "AUTHORIZE" asks for a further step, such as a one-time code. */
export interface SignInReply extends UserSession {
  status: string;
}

/** Tokens kept from an earlier external sign-in. */
export interface SilentSignInInfo {
  ssocredentials?: SsoCredentials;
  token?: string;
  isSilentSignIn?: boolean;
}

/** What `postSignin` stores. */
export interface SignInResult {
  /** The caller must verify the device before the session may be stored. */
  verifyDevice: boolean;
  success: SignInReply;
  /** The request as sent. */
  payload: SignInPayload;
  silentSignInInfo: SilentSignInInfo | null;
  useExternalLogin: boolean;
  isAdmin: boolean;
}

/** A failure that the server marks for a notice of its own. */
export interface SpecialCaseError {
  specialCaseError: true;
  specialErrorType?: string;
  /** Label key. */
  message?: string;
  errorLabel?: { header?: string; icon?: string; color?: string; message?: string };
}
