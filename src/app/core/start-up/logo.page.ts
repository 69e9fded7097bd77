import { Component, OnDestroy } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { SLOW_START_MS } from './timings';

@Component({
  selector: 'app-logo-page',
  imports: [IonContent],
  template: `
    <ion-content>
      <main>
        <img src="assets/art/logo.svg" alt="Voran" width="84" height="96" />
        @if (slow) {
          <span class="v-progress" role="progressbar" aria-label="Voran"></span>
        }
      </main>
    </ion-content>
  `,
  styles: `
    main {
      min-height: 100%;
      display: grid;
      place-content: center;
      justify-items: center;
      gap: var(--v-space-6);
    }
  `,
})
export class LogoPage implements OnDestroy {
  protected slow = false;
  private readonly timer = setTimeout(() => (this.slow = true), SLOW_START_MS);

  ngOnDestroy(): void {
    clearTimeout(this.timer);
  }
}
