import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

import type { Appointment } from '../../../core/flows/appointment.types';
import { APPT_ACTION_ICONS } from '../../../core/constants/icons';
import { ShownPipe } from '../../../shared/pipes/moment';
import { NameLinesComponent } from '../parts/name-lines.component';
import { PaymentStateComponent } from '../parts/payment-state.component';
import { PortraitComponent } from '../parts/portrait.component';

/** A reminder that can't be tapped. */
@Component({
  selector: 'app-reminder-card',
  imports: [IonIcon, NameLinesComponent, PaymentStateComponent, PortraitComponent, ShownPipe],
  template: `
    @let appt = appointment();
    <div class="who">
      <app-card-portrait [appointment]="appt" />
      <app-name-lines [appointment]="appt" view="ALERT" />
      @if (icons[appt.appointmentType ?? '']; as icon) {
        <span class="v-icon-round"><ion-icon [src]="icon" aria-hidden="true" /></span>
      }
    </div>
    <div class="foot">
      <bdi class="v-small-strong">
        {{ appt.appointmentDateTime | shown: 'DAY_AND_TIME' : 'YYYY-MM-DD HH:mm' }}
      </bdi>
      <app-payment-state [appointment]="appt" />
    </div>
  `,
  styleUrl: './white-card.css',
  host: { class: 'v-card' },
})
export class ReminderCardComponent {
  readonly appointment = input.required<Appointment>();

  protected readonly icons = APPT_ACTION_ICONS.APPT_IMAGE;
}
