import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { informationCircleOutline } from 'ionicons/icons';

import { PriceBreakdownComponent, type PriceRow } from '../../visits/checkout/price-breakdown.component';
import { AppointmentIndex } from '../../visits/appointments/appointment-index';
import { BookingFlowService } from '../../visits/appointments/booking-flow.service';
import { AppointmentSuccessModal, resultHeading } from '../../visits/checkout/appointment-success.modal';
import type { Appointment } from '../../core/flows/appointment.types';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { Sheets } from '../../core/ui/sheets';
import { PageComponent } from '../../shared/widgets/page.component';
import {
  HomecareAppointmentDetailsComponent,
  type ServiceType,
} from '../consultation/homecare-appointment-details.component';
import { HomeCareResolver } from '../data/home-care-flow.store';
import type { ConsultationFirst, HomeCareRecord } from '../data/home-care.types';

type Amount = number | string;

interface InsuranceDetails {
  serviceCharge?: Amount;
  payer?: string;
  approvedAmount?: Amount;
  payableAmount?: Amount;
  isApprovalRequired?: unknown;
}

type SampleOrder = ConsultationFirst & {
  chargeDetails?: { insuranceFinDtls?: InsuranceDetails[] };
  insuranceDetails?: InsuranceDetails | null;
  insuranceRequest?: unknown;
};

/** A sample: the end of an order that starts with the kind of its service. It sends nothing and books nothing. */
@Component({
  selector: 'app-home-care-appointment-details',
  imports: [
    HomecareAppointmentDetailsComponent,
    IonButton,
    IonIcon,
    PageComponent,
    PriceBreakdownComponent,
    TranslatePipe,
  ],
  template: `
    @let slot = flow.selectedSlot;
    <app-page heading="Physiotherapy">
      <div class="v-stack">
        <app-homecare-appointment-details
          [selectedAppointment]="order"
          [selectedServiceType]="serviceType"
          [selectedSlot]="slot"
        />
        @if (slot && insurance) {
          <h2>{{ 'HOMECARE#APPOINTMENR#DETAIL#PAYMENR#DETAILS' | translate }}</h2>
          <app-price-breakdown [rows]="rows" />
        } @else if (slot) {
          <p class="v-note">
            <ion-icon [icon]="icons.informationCircleOutline" aria-hidden="true" />
            {{ 'HOMECARE#INSURANCE#DETAIL#MESSAGE' | translate }}
          </p>
        }
      </div>
      <footer foot class="v-foot">
        @for (label of slot ? finalButtons() : []; track label) {
          <ion-button [fill]="$first ? 'solid' : 'outline'" (click)="openApptReview()">
            {{ label | translate }}
          </ion-button>
        }
        @if (!slot && !order?.insuranceRequest) {
          <ion-button (click)="openHomeCareSlot()">
            {{ 'HOMECARE#APPOINTMENR#DETAIL#SELECT#DATE#TIME' | translate }}
          </ion-button>
        }
      </footer>
    </app-page>
  `,
})
export class HomeCareAppointmentDetailsPage {
  private readonly resolver = inject(HomeCareResolver);
  private readonly booking = inject(BookingFlowService);
  private readonly index = inject(AppointmentIndex);
  private readonly sheets = inject(Sheets);
  private readonly navigation = inject(NavController);

  protected readonly order = this.resolver.getSelectedAppointment<HomeCareRecord>() as SampleOrder | undefined;
  protected readonly flow = this.resolver.getFlowResources() ?? {};
  protected readonly serviceType = this.flow.selectedServiceType as ServiceType | undefined;
  protected readonly insurance = this.order?.chargeDetails?.insuranceFinDtls?.at(0) ?? null;
  protected readonly rows = this.insurance ? priceRows(this.insurance) : [];
  protected readonly icons = { informationCircleOutline };

  constructor() {
    if (this.order) this.order.insuranceDetails = this.insurance;
  }

  protected finalButtons(): string[] {
    const { payableAmount, isApprovalRequired } = this.insurance ?? {};
    const offers: [unknown, string][] = [
      [Number(payableAmount) > 0, 'HOMECARE#APPOINTMENR#DETAIL#PAY#AND#CONFIRM'],
      [payableAmount !== undefined && !Number(payableAmount), 'HOMECARE#APPOINTMENR#DETAIL#PAY#CONFIRM#APPOINMENT'],
      [!this.insurance || isApprovalRequired, 'HOMECARE#APPOINTMENR#DETAIL#REQUEST#APPOINTMENT'],
    ];
    return offers.filter(([shown]) => shown).map(([, label]) => label);
  }

  protected openHomeCareSlot(): void {
    void this.navigation.navigateForward('/homr-care-slots');
  }

  protected async openApptReview(): Promise<void> {
    const { selectedService, selectedServiceTypeTitle: serviceListStr } = this.flow;
    const { patientDetails, serviceLocation } = this.order ?? {};
    const selections = {
      selectedService,
      homeCareSummary: this.flow,
      selectedSlot: this.slotOnly(),
      selectedPatient: patientDetails && { uhid: patientDetails.uhid, personname: patientDetails.personname },
      paymentError: false,
      serviceListStr,
      serviceLocation,
      selectedLocation: serviceLocation,
    };
    const label = resultHeading({}, 'HOMECARE');
    const inputs = { selections, bookingType: 'HOMECARE' };
    const word = await this.sheets.open(AppointmentSuccessModal, inputs, { label, dismissible: true, fill: true });
    if (word === 'VIEW_APPT') this.openAppointment();
    else if (word) await this.navigation.navigateRoot('/app');
  }

  private openAppointment(): void {
    if (!this.order) return;
    const { selectedService } = this.flow;
    const appointment = Object.assign(this.order as object as Appointment, {
      selectedService,
      selectedSlot: this.slotOnly(),
    });
    this.booking.setSelectedAppointment(appointment);
    void this.navigation.navigateForward(`/appointment-preview/${this.index.getNavIdForAppt(appointment)}`);
  }

  private slotOnly() {
    const { date = '', time = '' } = this.flow.selectedSlot ?? {};
    return { date, time };
  }
}

function priceRows({ serviceCharge, payer, approvedAmount, payableAmount }: InsuranceDetails): PriceRow[] {
  const rows: (PriceRow | false)[] = [
    !!serviceCharge && { label: 'HOMECARE#APPOINTMENR#DETAIL#SERVICE#CHARGE', amount: serviceCharge },
    { label: 'HOMECARE#APPOINTMENR#DETAIL#PAYMENT#CATEGORY', text: 'Insurance' },
    !!payer && { label: 'HOMECARE#APPOINTMENR#DETAIL#PAYER', text: payer },
    !!approvedAmount && { label: 'HOMECARE#APPOINTMENR#DETAIL#PAYER#APPROVED', amount: approvedAmount },
    payableAmount !== undefined && { label: 'HOMECARE#APPOINTMENR#DETAIL#PATIENT#PAYABLE', amount: payableAmount },
  ];
  return rows.filter((row) => row !== false);
}
