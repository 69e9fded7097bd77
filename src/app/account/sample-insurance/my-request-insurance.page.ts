import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { NavController } from '@ionic/angular/nav-controller';

import { PageComponent } from '../../shared/widgets/page.component';
import { StatusBadgeComponent } from '../../shared/widgets/status-badge.component';
import { TabStripComponent } from '../../shared/widgets/tab-strip.component';
import { FactListComponent } from './fact-list.component';
import { REQUESTS, type RequestKind } from './sample-data';

interface RequestTab {
  path: RequestKind;
  label: string;
}

/** Sample requests to an insurer, by kind. */
@Component({
  selector: 'app-my-request-insurance',
  imports: [FactListComponent, IonButton, PageComponent, StatusBadgeComponent, TabStripComponent],
  template: `
    <app-page lang="en" heading="My requests">
      <app-tab-strip label="My requests" [tabs]="mainTabs" [(selected)]="selectedTab">
        <div class="v-stack">
          @for (request of requests[selectedTab.path]; track $index) {
            <article class="v-card">
              <div class="head">
                <div>
                  <h2 class="v-strong">{{ request.insurer }}</h2>
                  <p class="v-small v-quiet">{{ request.member }}</p>
                </div>
                <app-status-badge [status]="request.status" />
              </div>
              <app-fact-list class="boxed" [facts]="request.facts" />
              @if (request.details; as details) {
                <button
                  class="whole"
                  type="button"
                  [attr.aria-label]="request.member + ', ' + request.status.label"
                  (click)="openPlanDetail(details.type)"
                ></button>
              }
            </article>
          }
        </div>
      </app-tab-strip>
      @if (selectedTab.path === 'eligibility') {
        <div foot class="v-foot"><ion-button (click)="openNewRequest()">New Eligibility Request</ion-button></div>
      } @else if (selectedTab.path === 'claims') {
        <div foot class="v-foot"><ion-button>New Claim Request</ion-button></div>
      }
    </app-page>
  `,
  styleUrl: '../../shared/widgets/sample-page.css',
  styles: `
    .v-stack {
      margin-top: var(--v-space-4);
    }
  `,
})
export class MyRequestInsurancePage {
  private readonly navigation = inject(NavController);

  protected readonly requests = REQUESTS;
  protected readonly mainTabs: RequestTab[] = [
    { path: 'eligibility', label: 'Eligibility' },
    { path: 'pre-authorization', label: 'Pre-Authorization' },
    { path: 'claims', label: 'Claims' },
  ];
  protected selectedTab = this.mainTabs[0];

  protected openPlanDetail(type: string): void {
    const page = this.selectedTab.path;
    void this.navigation.navigateForward(['/app/my-insurance/eligibility-request-list', { type, page }]);
  }

  protected openNewRequest(): void {
    void this.navigation.navigateForward('/new-eligibility-request');
  }
}
