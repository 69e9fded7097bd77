import { Component, inject, input } from '@angular/core';

import type { Appointment } from '../../../core/flows/appointment.types';
import { MasterTranslatePipe } from '../../../core/translate/master-translate.pipe';
import { OwnOrderPipe } from '../../../shared/pipes/own-order';
import { DisplayCurrencyComponent } from '../../../shared/widgets/display-currency.component';
import { SummaryRowComponent } from '../../../shared/widgets/summary-row.component';
import { CardTexts } from '../card-texts';
import { PortraitComponent } from '../parts/portrait.component';
import { TimeLineComponent } from '../parts/time-line.component';
import { VisitSummaryComponent } from '../parts/visit-summary.component';

/** The details of a package's visit to a clinic, which has no doctor of its own. */
@Component({
  selector: 'app-package-detail-view',
  imports: [
    DisplayCurrencyComponent,
    MasterTranslatePipe,
    OwnOrderPipe,
    PortraitComponent,
    SummaryRowComponent,
    TimeLineComponent,
    VisitSummaryComponent,
  ],
  template: `
    @let appt = appointment();
    <app-visit-summary [appointment]="appt" patientLabel="HEALTHPKG#APPT#PREVIEW#LABEL#ORDERFOR">
      @if (appt.packageInfo; as packageInfo) {
        <app-summary-row label="HEALTHPKG#APPT#PREVIEW#LABEL#PACKAGENAME">
          <app-card-portrait picture [appointment]="appt" />
          <b class="v-strong">{{ texts.packageName(appt) | ownOrder }}</b>
          @if (texts.packageServices(appt); as services) {
            <span class="v-small">{{ services | ownOrder }}</span>
          }
          <app-display-currency end theme="black" [amount]="packageInfo.charge" />
        </app-summary-row>
      }
      <div class="v-band">
        <app-summary-row icon="location" label="HEALTHPKG#APPT#PREVIEW#LABEL#FACILITY">
          <b class="v-strong">{{ appt.facilityId | masterTranslate: 'FACNAME' }}</b>
        </app-summary-row>
        <app-summary-row icon="calendar" label="HEALTHPKG#APPT#PREVIEW#LABEL#DATETIME">
          <app-time-line class="v-heading" [appointment]="appt" type="DETAIL3" />
        </app-summary-row>
      </div>
    </app-visit-summary>
  `,
  styleUrl: './detail-view.css',
})
export class PackageViewComponent {
  readonly appointment = input.required<Appointment>();

  protected readonly texts = inject(CardTexts);
}
