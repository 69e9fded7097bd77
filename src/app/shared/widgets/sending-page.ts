import { Directive, inject, viewChild } from '@angular/core';

import { PageComponent } from './page.component';
import { Steps } from '../../core/http/steps';

/** A page that stores what the patient has filled in, and then leaves. It provides `Steps`. */
@Directive()
export abstract class SendingPage {
  protected readonly sending = inject(Steps);
  protected readonly frame = viewChild.required(PageComponent);

  protected closeModal(): void {
    this.frame().leave();
  }

  /** An answer may come when another page lies above this one: what it opens waits for the way back. */
  protected whenShown(act: () => void): void {
    this.frame().whenOnTop(act);
  }
}
