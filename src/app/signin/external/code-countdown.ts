import type { AbstractControl } from '@angular/forms';

/** In seconds. */
const defaultTimeout = 180;
const defaultRetryOTPCount = 3;

/** What the provider says of a code that it has sent. */
export interface SentCode {
  txId?: string;
  resendOtpTimeoutLimit?: number | string;
  retryOtpCount?: number | string;
}

/** Keeps the group of a code form up to date: which code counts, when the next may be asked for, and how often. */
export class CodeCountdown {
  private timer: ReturnType<typeof setInterval> | undefined;

  constructor(private readonly group: AbstractControl) {}

  get resendTimeout(): number {
    return Number(this.group.get('resendTimeout')?.value) || 0;
  }

  get resendCount(): number {
    return Number(this.group.get('resendCount')?.value) || 0;
  }

  /** The first code of a screen. */
  begin(code: SentCode): void {
    this.group.patchValue({ otp: '' });
    this.start(code, Number(code.retryOtpCount) || defaultRetryOTPCount);
  }

  /** The count of a later reply isn't used. */
  resent(code: SentCode): void {
    this.start(code, this.resendCount - 1);
  }

  stop(): void {
    clearInterval(this.timer);
  }

  private start({ txId, resendOtpTimeoutLimit }: SentCode, resendCount: number): void {
    this.stop();
    this.group.patchValue({ txid: txId, resendCount, resendTimeout: Number(resendOtpTimeoutLimit) || defaultTimeout });
    this.timer = setInterval(() => this.tick(), 1000);
  }

  private tick(): void {
    if (this.resendTimeout > 0) this.group.patchValue({ resendTimeout: this.resendTimeout - 1 });
    else this.stop();
  }
}
