export type Stage = 'CHOOSE' | 'SIGN_IN' | 'RESET' | 'CHECK' | 'OTP' | 'SIGN_UP' | 'NO_INVITE';

/** What the stages whose code comes on first use need of the component that walks through the stages. */
export interface StageHost {
  readonly stage: Stage;
  /** No way leads back meanwhile. */
  isHeld: boolean;
  show(stage: Stage): void;
  next(): void;
  prev(): void;
}
