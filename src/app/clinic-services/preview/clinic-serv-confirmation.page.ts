import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { NavController } from '@ionic/angular/nav-controller';

import { isPaid } from '../../visits/appointments/payment-state';
import { PriceBreakdownComponent, type PriceRow } from '../../visits/checkout/price-breakdown.component';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { Prompts } from '../../shared/prompts/prompts';
import { PageComponent } from '../../shared/widgets/page.component';
import { ClinicFlowStore } from '../data/clinic-flow.store';
import { categoryRow } from '../recommended/order-view';
import { OrderRowsComponent } from './order-rows.component';
import { ServiceBlocksComponent, type ServiceBlock } from './service-blocks.component';

/** What was ordered with a clinic service. */
@Component({
  selector: 'app-clinic-serv-confirmation',
  imports: [
    IonButton,
    OrderRowsComponent,
    PageComponent,
    PriceBreakdownComponent,
    ServiceBlocksComponent,
    TranslatePipe,
  ],
  template: `
    <app-page [heading]="'DOCTOR#SERVICE#LIST#HEADER#APPT#DTLS' | translate">
      @if (selection?.apptDtl; as appointment) {
        <div class="v-stack">
          <app-order-rows
            [patient]="patient"
            [patientId]="patient?.patientId"
            [doctor]="{
              name: appointment.practitionerName,
              picture: $any(appointment['resourceAvatarURL']),
              clinic: appointment.clinicName,
            }"
            [facilityId]="appointment.facilityId"
          />
          @if (blocks.length) {
            <app-service-blocks
              [blocks]="blocks"
              [facilityId]="appointment.facilityId"
              (details)="openViewServiceDtl($event)"
            />
          }
          @if (rows.length) {
            <app-price-breakdown heading="CLINIC#SERVICE#REVIEW#LABEL#PAYMENT#DTLS" [rows]="rows" />
          }
        </div>
      }
      @if (selection) {
        <div foot class="v-foot">
          <ion-button fill="outline" (click)="backToHome()">
            {{ 'FINDDOC#SUCCESS#BUTTON#BACKTOHOME' | translate }}
          </ion-button>
        </div>
      }
    </app-page>
  `,
})
export class ClinicServConfirmationPage {
  private readonly flow = inject(ClinicFlowStore);
  private readonly prompts = inject(Prompts);
  private readonly navigation = inject(NavController);
  private readonly translate = inject(TranslatePipe);

  protected readonly selection = this.flow.getSelectedService();
  protected readonly patient = this.flow.getSelectedPatForAS();
  protected readonly blocks = this.groupServiceList();
  protected readonly rows = this.priceRows();

  constructor() {
    if (!this.selection) void this.navigation.navigateRoot('/app');
  }

  protected openViewServiceDtl(careElement: object): void {
    void this.prompts.open({ type: 'CLINICSERVICEPREVIEW', careElement });
  }

  protected backToHome(): void {
    void this.navigation.navigateRoot('/app/home');
  }

  private groupServiceList(): ServiceBlock[] {
    const { directiveCode = '', service = '' } = this.selection ?? {};
    const { serviceList = [], slot } = this.flow.getFlowResources();
    const services = serviceList.filter((row) => String(row.directiveCode) === String(directiveCode));
    if (!services.length) return [];
    return [
      {
        code: directiveCode,
        title: service,
        services: services.map((record) => ({
          name: this.translate.transform(record.value?.names, 'LANGARRAY', 'name') || record.name,
          amount: record.serviceCost,
          record,
        })),
        time: slot && { date: slot.date, start: slot.startTime },
        hint: 'CLINIC#SERVICE#CONFIRMATION#LABEL#MSG',
      },
    ];
  }

  private priceRows(): PriceRow[] {
    const appointment = this.selection?.apptDtl;
    const amount = appointment?.paymentAmt;
    if (!appointment || !Number(amount)) return [];
    // An order that is still to be paid has an amount, too.
    const label = isPaid(appointment)
      ? 'APPTPREVIEW#CONFIRM#LABEL#PAYMENT_DONE'
      : 'APPTPREVIEW#CONFIRM#LABEL#PAYMENT_TO_BE_DONE';
    return [categoryRow(), { label, amount, total: true }];
  }
}
