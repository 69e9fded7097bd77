import { Component, inject, input } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';

import { LanguageService } from '../../core/language/language.service';
import type { LocalizedText } from '../../core/master/master.types';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { photoOf } from '../../family/data/photo';
import { WholeAddressPipe } from '../../shared/pipes/whole-address';
import { ShownPipe } from '../../shared/pipes/moment';
import { DisplayCurrencyComponent } from '../../shared/widgets/display-currency.component';
import { PatientAvatarComponent } from '../../shared/widgets/patient-avatar.component';
import { SummaryRowComponent } from '../../shared/widgets/summary-row.component';
import type { ConsultationFirst } from '../data/home-care.types';
import type { ServiceSlotChoice } from '../../visits/times/service-time.types';

/** One way to do a service, with its price. */
export interface ServiceType {
  title: LocalizedText;
  amount: string;
}

/** The facts of an order at home: for whom, what, where and, once it is chosen, when. */
@Component({
  selector: 'app-homecare-appointment-details',
  imports: [
    DisplayCurrencyComponent,
    PatientAvatarComponent,
    ShownPipe,
    SummaryRowComponent,
    TranslatePipe,
    WholeAddressPipe,
  ],
  template: `
    @let order = selectedAppointment();
    @if (order?.patientDetails; as patient) {
      <app-summary-row label="HOMECARE#APPOINTMENR#DETAIL#ORDERFOR">
        <app-patient-avatar picture [image]="photoOf(patient)" [personname]="patient.personname" />
        <b class="v-strong">{{ patient.personname }}</b>
        <span class="v-small v-quiet">
          <bdi>{{ patient.uhid }}</bdi>{{ patient.relationshiptype && comma
          }}{{ patient.relationshiptype | translate: 'RELATIONSHIP' }}
        </span>
      </app-summary-row>
    }
    @let service = order?.selectedService;
    @if (service?.service || selectedServiceType()) {
      <app-summary-row icon="medkit" label="HOMECARE#APPOINTMENR#DETAIL#SERVICE">
        @if (service?.service) {
          <b class="v-strong">{{ (service?.localNames | translate: 'LANGARRAY' : 'name') || service?.service }}</b>
        }
        @if (selectedServiceType(); as type) {
          <span class="type">
            {{ type.title | translate: 'LOCALE' : 'name' }}
            <app-display-currency [amount]="type.amount" amountSize="inherit" theme="black" />
          </span>
        }
      </app-summary-row>
    }
    <div class="v-band">
      @if (order?.serviceLocation; as place) {
        <app-summary-row icon="location" label="HOMECARE#APPOINTMENR#DETAIL#SERVICE#LOCATION">
          <b class="v-strong"
            ><bdi>{{ place | wholeAddress }}</bdi></b
          >
        </app-summary-row>
      }
      @if (selectedSlot(); as slot) {
        <app-summary-row
          icon="calendar"
          label="HOMECARE#APPOINTMENR#DETAIL#DATE#TIME"
          editLabel="HOMECARE#APPOINTMENR#DETAIL#SELECT#DATE#TIME"
          (edit)="edit()"
        >
          <b class="v-heading">
            {{ slot.date + ' ' + slot.time | shown: 'DAY_AND_TIME' : 'YYYY-MM-DD HH:mm' }}
          </b>
        </app-summary-row>
      }
    </div>
  `,
  host: { class: 'v-card v-rows' },
})
export class HomecareAppointmentDetailsComponent {
  readonly selectedAppointment = input<ConsultationFirst>();
  readonly selectedServiceType = input<ServiceType>();
  readonly selectedSlot = input<ServiceSlotChoice>();

  private readonly navigation = inject(NavController);
  protected readonly comma = inject(LanguageService).getComma();
  protected readonly photoOf = photoOf;

  protected edit(): void {
    void this.navigation.navigateBack('/homr-care-slots');
  }
}
