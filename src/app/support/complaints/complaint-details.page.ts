import { Component, inject } from '@angular/core';

import { FactListComponent } from '../../account/sample-insurance/fact-list.component';
import { NavParams } from '../../core/navigation/nav-params';
import { PageComponent } from '../../shared/widgets/page.component';
import { StatusBadgeComponent } from '../../shared/widgets/status-badge.component';
import { SampleNoteComponent } from '../sample-note.component';
import { STATUSES, type Complaint } from './sample-complaints';

/** The sample complaint that was tapped. */
@Component({
  selector: 'app-complaint-details',
  imports: [FactListComponent, PageComponent, SampleNoteComponent, StatusBadgeComponent],
  template: `
    <app-page lang="en" heading="Complaint details">
      @if (complaint && statuses[complaint.status]) {
        <!-- Without a control, only this lets the keyboard scroll the page. -->
        <section tabindex="0" aria-label="Complaint details">
          <app-sample-note />
          <div class="v-section">
            <h2>Complaint details</h2>
            <app-status-badge [status]="statuses[complaint.status]" />
          </div>
          <app-fact-list
            class="v-card"
            [facts]="[
              ['Complaint type:', complaint.type],
              ['Subject:', complaint.subject],
              ['Insurance Company:', complaint.insurer],
              ['Created:', complaint.created],
            ]"
          />
          <h2 class="v-section">Description</h2>
          <p class="v-card">
            <bdi>{{ complaint.description }}</bdi>
          </p>
          <h2 class="v-section">Response</h2>
          <p class="v-card">
            <bdi>{{ complaint.response }}</bdi>
          </p>
        </section>
      }
    </app-page>
  `,
  styleUrl: '../../shared/widgets/sample-page.css',
})
export class ComplaintDetailsPage {
  protected readonly complaint = inject(NavParams).take<Complaint>();
  protected readonly statuses = STATUSES;
}
