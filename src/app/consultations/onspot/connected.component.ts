import { Component, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { informationCircleOutline, shieldCheckmarkOutline } from 'ionicons/icons';

import { CheckoutPriceComponent } from '../../visits/checkout/checkout-price.component';
import { ReferralEntryComponent } from '../../visits/checkout/referral-entry.component';
import { PolicyBoxComponent } from '../../booking/confirm/policy-box.component';
import type { BookingSelections } from '../../core/flows/booking-flow.types';
import { MasterTranslatePipe } from '../../core/translate/master-translate.pipe';
import { takeClickAction } from '../../core/translate/terms-links';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { ShownPipe } from '../../shared/pipes/moment';
import { DisplayCurrencyComponent } from '../../shared/widgets/display-currency.component';
import { SummaryRowComponent } from '../../shared/widgets/summary-row.component';
import { ConsultCharge } from './consult-charge';
import { ConsultPayment } from './payment';
import type { Consult } from './pending-request';

/** A doctor has accepted: who, for whom, and how much. */
@Component({
  selector: 'app-onspot-connected',
  imports: [
    CheckoutPriceComponent,
    DisplayCurrencyComponent,
    IonIcon,
    MasterTranslatePipe,
    PolicyBoxComponent,
    ReferralEntryComponent,
    ShownPipe,
    SummaryRowComponent,
    TranslatePipe,
  ],
  templateUrl: './connected.component.html',
  styles: `
    .v-arch {
      background: var(--v-sand-2);
    }
    .speciality {
      display: flex;
      flex-wrap: wrap;
      justify-content: space-between;
      gap: 0 var(--v-space-2);
      font: var(--v-type-small-strong);
    }
  `,
  host: { '(click)': 'onClick($event)', '(keydown.enter)': 'onClick($event)' },
})
export class ConnectedComponent {
  readonly consult = input.required<Consult>();
  /** When the doctor was asked for, "YYYY-MM-DD HH:mm". */
  readonly time = input.required<string>();

  protected readonly charge = inject(ConsultCharge);
  protected readonly payment = inject(ConsultPayment);
  protected readonly icons = { informationCircleOutline, shieldCheckmarkOutline };

  /** What the discount inputs ask with. */
  protected selections({ doctor, patient }: Consult): BookingSelections {
    return {
      selectedSpeciality: doctor.specCode,
      selectedPractitioner: doctor.practName,
      selectedFacility: { facilityId: doctor.facilityId },
      selectedPatient: patient,
    };
  }

  protected onClick(event: Event): void {
    if (takeClickAction(event) === 'LINKINSURANCE' && !this.payment.isBusy())
      this.charge.openManageInsurance(this.consult());
  }
}
