import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { checkmarkCircle, close } from 'ionicons/icons';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { Dispatcher } from '../actions/dispatcher';
import { DashboardState } from '../dashboard.state';

const LINK = {
  text: 'HOME#ACCOUNT#SUCCESS#MSG#HAS#LINKPATIENTS',
  button: 'HOME#ACCOUNT#SUCCESS#BUTTON#LINKPATIENT',
  code: 'TOLINKPATIENTS',
};
const MANAGE = {
  text: 'HOME#ACCOUNT#SUCCESS#MSG#MANAGEPATIENTS',
  button: 'HOME#ACCOUNT#SUCCESS#BUTTON#MANAGEPATIENTS',
  code: 'LINKEDPATIENTS',
};

/** Greets a new account, and names its next step. A band: a card would seem to belong to the heading above it. */
@Component({
  selector: 'app-sign-up-banner',
  imports: [IonButton, IonIcon, TranslatePipe],
  template: `
    <div class="head">
      <ion-icon [icon]="icons.checkmarkCircle" aria-hidden="true" />
      <h2 class="v-strong">{{ 'HOME#ACCOUNT#SUCCESS#MSG#POP#HEAD' | translate }}</h2>
      <button
        type="button"
        class="v-icon-round"
        [attr.aria-label]="'HEALTHPKG#SUCCESS#BUTTON#CLOSE' | translate"
        (click)="state.enableAlertOnSignUp = false"
      >
        <ion-icon [icon]="icons.close" aria-hidden="true" />
      </button>
    </div>
    @if (nextStep(); as step) {
      <p class="v-small">{{ step.text | translate }}</p>
      <ion-button expand="block" (click)="dispatcher.navigate(step.code)">{{ step.button | translate }}</ion-button>
    }
  `,
  styles: `
    :host {
      display: block;
      max-height: 45vh;
      padding: var(--v-space-2) var(--v-margin);
      border-top: 1px solid var(--ion-border-color);
      background: var(--v-success-bg);
      overflow-y: auto;
    }
    .head {
      display: flex;
      align-items: center;
      gap: var(--v-space-2);
    }
    .head > ion-icon {
      flex: none;
      color: var(--ion-color-success);
      font-size: 24px;
    }
    h2 {
      flex: 1;
      min-width: 0;
    }
    button.v-icon-round {
      margin-inline-end: calc(-1 * var(--v-space-2));
      background: none;
      color: var(--v-text-2);
    }
    ion-button {
      margin: var(--v-space-3) 0 var(--v-space-2);
    }
  `,
  host: { 'data-below-toasts': '' },
})
export class SignUpBannerComponent {
  protected readonly state = inject(DashboardState);
  protected readonly dispatcher = inject(Dispatcher);
  protected readonly icons = { checkmarkCircle, close };

  protected nextStep(): typeof LINK | undefined {
    if (this.state.toLinkPatients.length) return LINK;
    return this.state.linkedPatients.length ? MANAGE : undefined;
  }
}
