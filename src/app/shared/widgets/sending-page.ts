import { Directive, inject, viewChild } from '@angular/core';

import { PageComponent } from './page.component';
import { Steps } from '../../core/http/steps';

/** A page that stores what the patient has filled in, and then leaves. It provides `Steps`. */
@Directive()
export abstract class SendingPage {
  protected readonly sending = inject(Steps);
  private readonly frame = viewChild.required(PageComponent);
  /** An answer may come after the patient has left; it must neither close another page nor open one. */
  protected isShown = true;

  ionViewWillEnter(): void {
    this.isShown = true;
  }

  ionViewWillLeave(): void {
    this.isShown = false;
  }

  protected closeModal(): void {
    if (this.isShown) this.frame().leave();
  }
}
