import { Component, computed, input, linkedSignal } from '@angular/core';

import { InitialPipe } from '../pipes/text';

/** A person's picture in a circle, or the initials. The name itself stands beside it, so screen readers skip both. */
@Component({
  selector: 'app-patient-avatar',
  imports: [InitialPipe],
  template: `
    @if (shown(); as picture) {
      <img [src]="picture" alt="" (error)="shown.set(null)" />
    } @else {
      {{ personname() ?? '' | initial }}
    }
  `,
  styles: `
    :host {
      display: inline-grid;
      flex: none;
      place-items: center;
      width: 2.75em;
      height: 2.75em;
      border-radius: 50%;
      overflow: hidden;
      background: var(--v-mist-2);
      color: var(--ion-color-primary-shade);
      font: 700 1em/1 var(--ion-font-family);
    }
    :host([data-tone='1']) {
      background: var(--v-sand-2);
      color: #7a3d14;
    }
    :host([data-tone='2']) {
      background: var(--v-package-bg);
      color: var(--v-package);
    }
    :host(.set-light-bg) {
      background: var(--ion-color-light);
      color: var(--ion-color-primary);
    }
    :host(.large-text) {
      font-size: 1.375rem;
    }
    :host(.add-new) {
      background: #ffffff;
      color: var(--ion-color-primary);
    }
    img {
      width: 100%;
      height: 100%;
      min-height: 0;
      object-fit: cover;
    }
  `,
  host: { '[class]': "addClass() ?? ''", '[attr.data-tone]': 'tone()', 'aria-hidden': 'true' },
})
export class PatientAvatarComponent {
  readonly image = input<string | null>();
  readonly personname = input<string | null>();
  readonly addClass = input<string | null>();

  /** Tells the members of a family apart at a glance, the same way on every screen. */
  protected readonly tone = computed(() => (this.personname() ?? '').length % 3);

  /** A picture that can't be loaded gives way to the initials. */
  protected readonly shown = linkedSignal(() => this.image() || null);
}
