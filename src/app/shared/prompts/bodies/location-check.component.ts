import { Component, DestroyRef, inject, input, type OnInit } from '@angular/core';
import { IonModalToken } from '@ionic/angular/ion-modal-token';

import { CheckInPlace, MISPLACED } from '../../../core/device/check-in-place';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import type { PromptInputs } from '../prompt.types';

/** Looks whether the patient is at the facility, and closes its prompt with true, or with one of `MISPLACED`. */
@Component({
  selector: 'app-prompt-location-check',
  imports: [TranslatePipe],
  template: `<div role="progressbar" [attr.aria-label]="'APPT#LABEL#VERIFY#LOCATION' | translate"><span></span></div>`,
  styles: `
    div {
      width: min(14rem, 80%);
      margin: var(--v-space-5) auto var(--v-space-4);
      border-radius: var(--v-radius-full);
      background: var(--v-mist-2);
    }
    span {
      display: block;
      width: 30%;
      height: 6px;
      border-radius: inherit;
      background: var(--ion-color-primary);
      animation: sweep 2s ease-in-out infinite alternate;
    }
    @keyframes sweep {
      to {
        margin-inline-start: 70%;
      }
    }
  `,
})
export class LocationCheckComponent implements OnInit {
  readonly prompt = input.required<PromptInputs>();

  private readonly sheet = inject(IonModalToken, { optional: true });
  private readonly place = inject(CheckInPlace);
  private readonly life = inject(DestroyRef);

  ngOnInit(): void {
    void this.checkLocation();
  }

  private async checkLocation(): Promise<void> {
    const answer = await this.place
      .checkCheckInRestriction(this.prompt().selectedAppointment ?? {})
      .catch(() => MISPLACED.UNKNOWN);
    if (!this.life.destroyed) await this.sheet?.dismiss(answer);
  }
}
