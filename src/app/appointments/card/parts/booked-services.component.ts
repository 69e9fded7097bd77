import { Component, computed, input } from '@angular/core';

import { amountDue } from '../../../clinic-services/data/recommended-amounts';
import type { BookedService } from '../../../core/flows/appointment.types';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { OwnOrderPipe } from '../../../shared/pipes/own-order';
import { ServiceApprovalComponent } from '../../../shared/widgets/service-approval.component';

/** The services of an appointment. */
@Component({
  selector: 'app-booked-services',
  imports: [OwnOrderPipe, ServiceApprovalComponent, TranslatePipe],
  template: `
    @for (service of priced(); track $index) {
      <app-service-approval
        class="v-row"
        role="listitem"
        [service]="service"
        [price]="service.totalServicePayable ?? service.details.servicecost"
      >
        <p class="v-strong">
          {{ service.localNames | translate: 'LANGARRAY' : 'name' : null : service.conceptName | ownOrder }}
        </p>
      </app-service-approval>
    }
  `,
  host: { role: 'list' },
})
export class BookedServicesComponent {
  readonly services = input.required<readonly BookedService[]>();

  /** Some servers leave out the patient's share. */
  protected readonly priced = computed(() =>
    this.services().map((service) => ({ ...service, totalAmount: amountDue(service) })),
  );
}
