import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { warningOutline } from 'ionicons/icons';

import type { Appointment } from '../../../core/flows/appointment.types';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { PatientAvatarComponent } from '../../../shared/widgets/patient-avatar.component';
import { SummaryRowComponent } from '../../../shared/widgets/summary-row.component';
import { isCalledOff } from '../../../visits/appointments/payment-state';

/** The head of every detailed view: for whom the visit is, and then the view's own rows. */
@Component({
  selector: 'app-visit-summary',
  imports: [IonIcon, PatientAvatarComponent, SummaryRowComponent, TranslatePipe],
  template: `
    @let appt = appointment();
    @if (isCalledOff(appt) || appt.hideActions) {
      @let note = isCalledOff(appt) ? 'APPTPREVIEW#SUCCESS#MESSAGE#APPTCANCELLED' : 'APPTPREVIEW#NOACTION#LABEL';
      <p class="v-note"><ion-icon [icon]="warning" aria-hidden="true" />{{ note | translate }}</p>
    }
    <!-- Nothing else in the view takes the focus, without which a keyboard cannot scroll it. -->
    <div
      class="v-card v-rows"
      tabindex="0"
      role="group"
      [attr.aria-label]="'APPTPREVIEW#CONFIRM#LABEL#APPT_DETAILS' | translate"
    >
      <app-summary-row [label]="patientLabel()">
        <app-patient-avatar picture [image]="appt.imageurl" [personname]="appt.personName" />
        <b class="v-strong">{{ appt.personName }}</b>
        <span class="v-small v-quiet"
          ><bdi>{{ appt.uhid }}</bdi></span
        >
      </app-summary-row>
      <ng-content />
    </div>
  `,
  styles: `
    .v-note {
      margin-bottom: var(--v-space-5);
    }
  `,
})
export class VisitSummaryComponent {
  readonly appointment = input.required<Appointment>();
  /** Label key. */
  readonly patientLabel = input.required<string>();

  protected readonly warning = warningOutline;
  protected readonly isCalledOff = isCalledOff;
}
