import { Component } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';

import { ActionDirective } from '../app/shared/directives/action.directive';
import { CollapsibleHeaderDirective } from '../app/shared/directives/collapsible-header.directive';
import { CssEllipsisDirective } from '../app/shared/directives/css-ellipsis.directive';
import { PatientCardComponent } from '../app/shared/patient-card/patient-card.component';
import { ApptTimePreviewComponent, ApptTimeType } from '../app/shared/widgets/appt-time-preview.component';
import { DataLoadingComponent } from '../app/shared/widgets/data-loading.component';
import { DisplayCurrencyComponent } from '../app/shared/widgets/display-currency.component';
import { NoDataComponent } from '../app/shared/widgets/no-data.component';
import { PatientAvatarComponent } from '../app/shared/widgets/patient-avatar.component';
import { AuthNoInviteComponent } from '../app/signin/widgets/auth-noinvite.component';
import { LoadingButtonComponent } from '../app/signin/widgets/loading-button.component';

@Component({
  selector: 'app-widgets-page',
  imports: [
    ActionDirective,
    ApptTimePreviewComponent,
    AuthNoInviteComponent,
    CollapsibleHeaderDirective,
    CssEllipsisDirective,
    DataLoadingComponent,
    DisplayCurrencyComponent,
    IonButton,
    IonContent,
    LoadingButtonComponent,
    NoDataComponent,
    PatientAvatarComponent,
    PatientCardComponent,
  ],
  template: `
    <div collapsibleHeader [scrollView]="content" [headerHeight]="60">
      <p style="height: 50px; padding: 14px 20px" class="v-quiet">This bar closes as the page scrolls</p>
    </div>
    <ion-content #content [scrollEvents]="true">
      <h2 class="v-section">People</h2>
      <p style="display: flex; flex-wrap: wrap; gap: 12px; align-items: center">
        <app-patient-avatar personname="Nora Al-Harbi" />
        <app-patient-avatar personname="Modhi Al-Harbi" addClass="set-light-bg" />
        <app-patient-avatar personname="نورة الحربي" addClass="large-text" />
        <app-patient-avatar image="assets/icon/dummy_pract_prim.svg" personname="Faisal" />
        <app-patient-avatar image="assets/missing.png" personname="Picture Missing" />
      </p>

      <h2 class="v-section">Patient cards</h2>
      <div class="v-stack">
        <app-patient-card view="LIST" [info]="{ ...nora, highlight: true }" />
        <app-patient-card view="LIST" moreAction="SWAP" name="Nora Al-Harbi" forText="Deposit for" [info]="nora" />
        <app-patient-card view="ITEM" headerText="Appointment for" [info]="nora" />
        <app-patient-card view="EMPTY" />
        <div style="display: grid; grid-template-columns: repeat(2, minmax(0, 1fr)); gap: 12px">
          <app-patient-card type="PATIENT" [info]="nora" />
          <app-patient-card type="FACILITY" [info]="{ title: 'Voran Palm Gate', type: 'facility', count: 3 }" />
        </div>
      </div>

      <h2 class="v-section">Amounts</h2>
      <p style="display: flex; flex-wrap: wrap; gap: 12px 24px; align-items: center">
        <app-display-currency [amount]="180" />
        <app-display-currency [amount]="12.349" [actualAmount]="15" />
        <app-display-currency [amount]="144" [actualAmount]="180" displayDirection="row" actAmountSize="small" />
        <app-display-currency [amount]="20" [prefix]="true" theme="black" />
        <app-display-currency [amount]="0" suffix="/ visit" amountSize="xlarge" [primaryTextColor]="true" />
      </p>

      <h2 class="v-section">Times</h2>
      @for (type of times; track type) {
        <div
          style="padding: 8px 12px; margin-bottom: 8px; border-radius: 12px; border: 1px solid var(--ion-border-color)"
          [style.background]="type === 'CARD2' ? 'var(--ion-color-primary)' : null"
        >
          <app-appt-time-preview
            time="2026-04-14 10:30"
            [type]="type"
            facilityId="PG"
            [showLocalTime]="type !== 'DETAIL2'"
          />
        </div>
      }

      <h2 class="v-section">Two lines at most</h2>
      <p appCssEllipsis [clamp]="2" style="width: 200px">
        Voran Palm Gate, a clinic with a very long name that needs more than two lines
      </p>

      <h2 class="v-section">Nothing to show</h2>
      <div style="height: 280px"><app-no-data /></div>
      <app-no-data source="COUPONS" [pointsView]="true" [availablePoints]="60" />
      <app-no-data source="UPCOMINGAPPT" />

      <h2 class="v-section">Something to come</h2>
      <app-data-loading />

      <h2 class="v-section">A button at work</h2>
      <ion-button expand="block" [appAction]="wait">Pay and confirm</ion-button>

      <h2 class="v-section">Signing in</h2>
      <div class="v-stack">
        <app-loading-button [loading]="isVerifying" (clickAction)="isVerifying = true">Verify</app-loading-button>
        <app-auth-noinvite />
      </div>
    </ion-content>
  `,
})
export class WidgetsPage {
  protected readonly nora = { title: 'Nora Al-Harbi', summary: 'Self', uhid: 'PG-118203' };
  protected isVerifying = false;
  protected readonly wait = () => new Promise((done) => setTimeout(done, 4000));
  protected readonly times: ApptTimeType[] = ['DETAIL1', 'DETAIL2', 'DETAIL3', 'DETAIL4', 'CARD1', 'CARD2'];
}
