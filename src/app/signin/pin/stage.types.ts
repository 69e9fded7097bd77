export type Stage = 'CHOOSE' | 'SIGN_IN' | 'RESET' | 'CHECK' | 'OTP' | 'SIGN_UP' | 'NO_INVITE';

/** What the sign-up, whose code comes on first use, needs of the component that walks through the stages. */
export interface StageHost {
  readonly stage: Stage;
  show(stage: Stage): void;
  prev(): void;
}
