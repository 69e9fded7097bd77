import { Component, input } from '@angular/core';

import type { Appointment } from '../../../core/flows/appointment.types';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { StatusBadgeComponent } from '../../../shared/widgets/status-badge.component';
import { insuranceState, paymentState } from '../card-model';

/** Who pays, and how far that has come. Nothing while the charges are unknown. */
@Component({
  selector: 'app-payment-state',
  imports: [StatusBadgeComponent, TranslatePipe],
  template: `
    @if (appointment().chargeDetails?.billingGroupCode; as group) {
      @let cash = group === 'CASH';
      {{ (cash ? 'APPTPREVIEW#CONFIRM#LABEL#PAYMENT_MODE_CASH' : 'APPTPREVIEW#CONFIRM#LABEL#INSURANCE') | translate }}
      @if (cash ? paymentState(appointment()) : insuranceState(appointment()); as status) {
        <app-status-badge [status]="status" />
      }
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--v-space-2);
      color: var(--v-text-2);
      font: var(--v-type-small);
    }
  `,
})
export class PaymentStateComponent {
  readonly appointment = input.required<Appointment>();

  protected readonly paymentState = paymentState;
  protected readonly insuranceState = insuranceState;
}
