import { Injectable, inject, signal } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { FailureNotices } from '../../core/http/failure-notices';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { Toasts } from '../../core/ui/toasts';

/** The requests of one edit page. They outlive it: the saved login must learn of a change that the server has made. */
@Injectable()
export class EditRequests {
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

  /** The reply; nothing after a failure, which has been told then. */
  async ask<T>(request: Observable<T>): Promise<T | undefined> {
    const tell = this.failures.unlessTold();
    try {
      return await firstValueFrom(request, { defaultValue: undefined });
    } catch {
      tell('ERRORMODAL#OOPS#SUBHEADER#MSG');
      return undefined;
    }
  }

  /** Says why nothing was saved. */
  refuse(labelKey: string): false {
    void this.toasts.presentToast(this.translate.transform(labelKey));
    return false;
  }
}
