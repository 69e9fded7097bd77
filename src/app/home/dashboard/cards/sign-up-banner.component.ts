import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { checkmarkCircle } from 'ionicons/icons';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { Dispatcher } from '../actions/dispatcher';
import { DashboardState } from '../dashboard.state';
import { HomeBannerComponent } from './home-banner.component';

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

/** Greets a new account, and names its next step. */
@Component({
  selector: 'app-sign-up-banner',
  imports: [HomeBannerComponent, IonButton, TranslatePipe],
  template: `
    <app-home-banner
      [icon]="icon"
      [heading]="'HOME#ACCOUNT#SUCCESS#MSG#POP#HEAD' | translate"
      (closed)="state.enableAlertOnSignUp = false"
    >
      @if (nextStep(); as step) {
        <p class="v-small">{{ step.text | translate }}</p>
        <ion-button expand="block" (click)="dispatcher.navigate(step.code)">{{ step.button | translate }}</ion-button>
      }
    </app-home-banner>
  `,
  styles: `
    ion-button {
      margin: var(--v-space-3) 0 var(--v-space-2);
    }
  `,
})
export class SignUpBannerComponent {
  protected readonly state = inject(DashboardState);
  protected readonly dispatcher = inject(Dispatcher);
  protected readonly icon = checkmarkCircle;

  protected nextStep(): typeof LINK | undefined {
    if (this.state.toLinkPatients.length) return LINK;
    return this.state.linkedPatients.length ? MANAGE : undefined;
  }
}
