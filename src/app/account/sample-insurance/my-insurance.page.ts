import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { arrowForward, chevronForward } from 'ionicons/icons';

import { PageComponent } from '../../shared/widgets/page.component';
import { StatusBadgeComponent } from '../../shared/widgets/status-badge.component';
import { FactListComponent } from './fact-list.component';
import { SAMPLE_POLICIES, REQUESTS } from './sample-data';

/** Sample policies; no control of the app leads here. */
@Component({
  selector: 'app-my-insurance',
  imports: [FactListComponent, IonButton, IonIcon, IonToggle, PageComponent, StatusBadgeComponent],
  template: `
    <app-page noBack lang="en" heading="My Insurance">
      <div class="v-stack">
        <ion-toggle justify="space-between" (ionChange)="showExpired($event)">Show expired</ion-toggle>
        @for (policy of policies; track policy) {
          @if (showExpireInsurance || !policy.isExpired) {
            <article class="v-card policy">
              <div class="head">
                <img class="logo" alt="" width="44" height="44" [src]="policy.logo" />
                <div>
                  <h2 class="v-strong">{{ policy.insurer }}</h2>
                  <p class="v-small v-quiet">{{ policy.plan }}</p>
                </div>
                <app-status-badge [status]="policy.status" />
              </div>
              <app-fact-list class="boxed" [facts]="policy.facts" />
              <button type="button" class="v-link" [attr.aria-label]="'View ' + policy.plan" (click)="openPlanDetail()">
                View <ion-icon name="arrow-forward" aria-hidden="true" />
              </button>
            </article>
          }
        }
        <div class="v-card v-rows">
          <button type="button" class="v-row" (click)="openMyRequest()">
            <span class="v-icon-square"><ion-icon src="./assets/icon/insurance/list.svg" aria-hidden="true" /></span>
            <span class="v-grow">
              <span class="v-strong">My Requests</span>
              <span class="v-small v-quiet"
                ><bdi>{{ inProgress }} requests in progress</bdi></span
              >
            </span>
            <ion-icon class="chevron" name="chevron-forward" aria-hidden="true" />
          </button>
          <button type="button" class="v-row" (click)="complaints()">
            <span class="v-icon-square"><ion-icon src="./assets/icon/insurance/comp.svg" aria-hidden="true" /></span>
            <span class="v-grow">
              <span class="v-strong">Complaints / Support</span>
              <span class="v-small v-quiet">No request</span>
            </span>
            <ion-icon class="chevron" name="chevron-forward" aria-hidden="true" />
          </button>
        </div>
      </div>
      <div foot class="v-foot"><ion-button fill="outline">Buy a new policy</ion-button></div>
    </app-page>
  `,
  styleUrl: '../../shared/widgets/sample-page.css',
  styles: `
    ion-toggle {
      min-height: var(--v-target);
    }
    ion-toggle::part(label) {
      white-space: normal;
    }
    .policy {
      padding-bottom: var(--v-space-1);
    }
    .v-link {
      display: flex;
      margin-inline-start: auto;
    }
  `,
})
export class MyInsurancePage {
  private readonly navigation = inject(NavController);

  protected readonly policies = SAMPLE_POLICIES;
  protected readonly inProgress = Object.values(REQUESTS)
    .flat()
    .filter(({ status }) => status.tone === 'warning').length;
  protected showExpireInsurance = false;

  constructor() {
    addIcons({ arrowForward, chevronForward });
  }

  protected showExpired({ detail }: CustomEvent<{ checked: boolean }>): void {
    this.showExpireInsurance = detail.checked;
  }

  protected openPlanDetail(): void {
    void this.navigation.navigateForward(['/app/my-insurance/plan-details', { type: 'details' }]);
  }

  protected openMyRequest(): void {
    void this.navigation.navigateForward('/app/my-insurance/my-request-insurance');
  }

  protected complaints(): void {
    void this.navigation.navigateForward('/complaints-support');
  }
}
