import { Injectable, inject } from '@angular/core';

import { SessionStore } from '../../core/session/session.store';

/** Home greets a new account with a banner, once. */
@Injectable({ providedIn: 'root' })
export class SignUpWelcome {
  private isDue = false;

  constructor() {
    inject(SessionStore).sessionCleared$.subscribe(() => (this.isDue = false));
  }

  prepare(): void {
    this.isDue = true;
  }

  /** Whether it is to be shown now. */
  take(): boolean {
    const { isDue } = this;
    this.isDue = false;
    return isDue;
  }
}
