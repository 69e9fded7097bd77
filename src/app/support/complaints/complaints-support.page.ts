import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { NavController } from '@ionic/angular/nav-controller';

import { FactListComponent } from '../../account/sample-insurance/fact-list.component';
import { COMPLAINT_TABS } from '../../core/constants/appointment-screens';
import { PageComponent } from '../../shared/widgets/page.component';
import { StatusBadgeComponent } from '../../shared/widgets/status-badge.component';
import { TabStripComponent } from '../../shared/widgets/tab-strip.component';
import { SampleNoteComponent } from '../sample-note.component';
import { COMPLAINTS, STATUSES, type Complaint } from './sample-complaints';

/** Sample complaints about an insurer, and sample requests for support. */
@Component({
  selector: 'app-complaints-support',
  imports: [FactListComponent, IonButton, PageComponent, SampleNoteComponent, StatusBadgeComponent, TabStripComponent],
  template: `
    <app-page lang="en" heading="Complaints / Support">
      <app-sample-note />
      <app-tab-strip
        label="Complaints / Support"
        [tabs]="tabs"
        [selected]="tab"
        (selectedChange)="changeActiveTab($event)"
      >
        <div class="v-stack">
          @for (complaint of complaints[tab.path]; track complaint) {
            <article class="v-card">
              <div class="head">
                <h2 class="v-strong">{{ complaint.category }}</h2>
                <app-status-badge [status]="statuses[complaint.status]" />
              </div>
              <app-fact-list
                class="boxed"
                [facts]="[
                  ['Subject:', complaint.subject],
                  ['Insurance Company:', complaint.insurer],
                  ['Created:', complaint.created],
                ]"
              />
              <button
                class="whole"
                type="button"
                [attr.aria-label]="complaint.subject"
                (click)="complaintDtl(complaint)"
              ></button>
            </article>
          }
        </div>
      </app-tab-strip>
      <div foot class="v-foot"><ion-button (click)="newComplaintReq()">New Complaint request</ion-button></div>
    </app-page>
  `,
  styleUrl: '../../shared/widgets/sample-page.css',
  styles: `
    h2 {
      flex: 1 1 7rem;
    }
    .v-stack {
      margin-top: var(--v-space-4);
    }
  `,
})
export class ComplaintsSupportPage {
  private readonly navigation = inject(NavController);

  protected readonly complaints = COMPLAINTS;
  protected readonly statuses = STATUSES;
  protected readonly tabs = COMPLAINT_TABS;
  protected tab = this.tabs[0];

  protected changeActiveTab(tab: (typeof COMPLAINT_TABS)[number]): void {
    this.tab = tab;
  }

  protected complaintDtl(complaint: Complaint): void {
    void this.navigation.navigateForward('/complaint-details', { info: complaint });
  }

  protected newComplaintReq(): void {
    void this.navigation.navigateForward('/new-complaint-request');
  }
}
