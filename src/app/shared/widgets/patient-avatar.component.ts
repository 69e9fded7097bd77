import { Component, input, linkedSignal } from '@angular/core';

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
      background: var(--ion-color-primary);
      color: var(--ion-color-primary-contrast);
      font-weight: 700;
    }
    :host(.set-light-bg) {
      background: var(--ion-color-light);
      color: var(--ion-color-primary);
    }
    :host(.large-text) {
      font-size: 22px;
    }
    :host(.add-new) {
      background: #ffffff;
      color: var(--ion-color-primary);
    }
    img {
      width: 100%;
      height: 100%;
      object-fit: cover;
    }
  `,
  host: { '[class]': "addClass() ?? ''", 'aria-hidden': 'true' },
})
export class PatientAvatarComponent {
  readonly image = input<string | null>();
  readonly personname = input<string | null>();
  readonly addClass = input<string | null>();

  /** A picture that can't be loaded gives way to the initials. */
  protected readonly shown = linkedSignal(() => this.image() || null);
}
