import { Component, input } from '@angular/core';

import type { BookedService } from '../../../core/flows/appointment.types';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { DisplayCurrencyComponent } from '../../../shared/widgets/display-currency.component';
import { StatusBadgeComponent, type Status } from '../../../shared/widgets/status-badge.component';

const STATES: Partial<Record<string, Status>> = {
  P: { label: 'DOCTOR#SERVICE#INS#STATS#PENDING', tone: 'warning' },
  A: { label: 'DOCTOR#SERVICE#INS#STATS#APPROVED', tone: 'success' },
  R: { label: 'DOCTOR#SERVICE#INS#STATS#REJECTED', tone: 'danger' },
  S: { label: 'DOCTOR#SERVICE#INS#STATS#SENDTOREVIEW', tone: 'warning' },
  C: { label: 'DOCTOR#SERVICE#INS#STATS#CLARIFY', tone: 'warning' },
  H: { label: 'DOCTOR#SERVICE#INS#STATS#HOLD', tone: 'warning' },
  X: { label: 'DOCTOR#SERVICE#INS#STATS#CANCELED', tone: 'danger' },
  E: { label: 'DOCTOR#SERVICE#INS#STATS#ERROR', tone: 'danger' },
};

/** The services of an appointment, each with the insurer's word and what it costs the patient. */
@Component({
  selector: 'app-booked-services',
  imports: [DisplayCurrencyComponent, StatusBadgeComponent, TranslatePipe],
  template: `
    @for (service of services(); track $index) {
      @let price = service.totalServicePayable ?? service.details.servicecost;
      @let approved = service.approvalStatusCode === 'A';
      <div class="v-row" role="listitem">
        <div class="v-grow">
          <p class="v-strong">
            {{ service.localNames | translate: 'LANGARRAY' : 'name' : null : service.conceptName }}
          </p>
          @if (state(service); as status) {
            <app-status-badge [status]="status" />
          }
        </div>
        <app-display-currency
          theme="black"
          actAmountSize="small"
          [roundOff]="2"
          [amount]="approved ? service.unbilledAmount : price"
          [actualAmount]="approved ? price : null"
        />
      </div>
    }
  `,
  styles: `
    .v-row {
      flex-wrap: wrap;
    }
  `,
  host: { role: 'list' },
})
export class BookedServicesComponent {
  readonly services = input.required<readonly BookedService[]>();

  protected state({ approvalStatus, approvalStatusCode }: BookedService): Status | undefined {
    const pending = approvalStatus === 'PENDING' || approvalStatus === 'Pending';
    return STATES[pending ? 'P' : (approvalStatusCode ?? '')];
  }
}
