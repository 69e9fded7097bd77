import { Injectable, inject, signal } from '@angular/core';
import { firstValueFrom, map, takeUntil, type Observable } from 'rxjs';
import { GENERAL_MESSAGE } from '../../core/constants/codes';
import { Attempts } from '../../core/http/attempts';
import { isRefused } from '../../core/http/failure';
import { FailureNotices } from '../../core/http/failure-notices';
import { SessionStore } from '../../core/session/session.store';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { Toasts } from '../../core/ui/toasts';

const UNCONFIRMED = 'EDIT-ACCOUNT#ERROR#UNCONFIRMED';

/** The requests of one edit page. They outlive it: the saved login must learn of a change that the server has made. */
@Injectable()
export class EditRequests {
  private readonly attempts = inject(Attempts);
  private readonly session = inject(SessionStore);
  private readonly failures = inject(FailureNotices);
  private readonly toasts = inject(Toasts);
  private readonly translate = inject(TranslatePipe);
  private readonly running = signal(false);

  readonly isBusy = this.running.asReadonly();

  /** One action at a time, whether by button, link or the Enter key. */
  async alone(action: () => Promise<unknown>): Promise<unknown> {
    if (this.running()) return undefined;
    this.running.set(true);
    try {
      return await action();
    } finally {
      this.running.set(false);
    }
  }

  /** The reply; nothing after a sign-out, or after a failure, which has been told then. */
  async ask<T>(request: Observable<T>, ifUnknown = GENERAL_MESSAGE): Promise<T | undefined> {
    const tell = this.failures.unlessTold();
    try {
      return await firstValueFrom(request.pipe(takeUntil(this.session.sessionCleared$)), { defaultValue: undefined });
    } catch (failure) {
      tell(isRefused(failure) ? GENERAL_MESSAGE : ifUnknown);
      return undefined;
    }
  }

  /** For a change that the server would refuse a second time: after an unknown end, the next try asks `isMade` first. */
  async changeOnce(subject: string, change: Observable<unknown>, isMade: () => Observable<boolean>): Promise<boolean> {
    const look = () => isMade().pipe(map((made) => made || undefined));
    const attempt = this.attempts.once(`account ${this.session.getPersonId()} ${subject}`, change, look);
    return !!(await this.ask(attempt, UNCONFIRMED));
  }

  /** Says why nothing was saved. */
  refuse(labelKey: string): false {
    void this.toasts.presentToast(this.translate.transform(labelKey));
    return false;
  }
}
