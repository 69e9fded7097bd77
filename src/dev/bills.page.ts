import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { Sheets } from '../app/core/ui/sheets';
import { BillCardComponent } from '../app/records/bills/bill-card.component';
import { BillDetailModal } from '../app/records/bills/bill-detail.modal';
import { MissingPartComponent } from '../app/records/parts/missing-part.component';
import type { Bill, BillDetail } from '../app/records/data/records.types';
import { PageComponent } from '../app/shared/widgets/page.component';
import { language, useDemoData } from './demo-data';

const text = (en: string, ar: string) => (language === 'ar' ? ar : en);

const PATIENT = {
  uhid: 'PG-118203',
  facilityid: '10',
  personname: text('Nora Al-Harbi', 'نورة الحربي'),
  relationshiptype: text('Self', 'أنا'),
};

const PENDING: Bill = {
  billNo: 'BL-50931',
  billDate: '2026-03-12 10:30',
  visitDate: '2026-03-12 10:30',
  billAmount: '253.00',
  billOutStanding: '138.00',
  clinicName: text('Outpatient clinic', 'العيادات الخارجية'),
  facilityId: '10',
  patientId: PATIENT.uhid,
  practitionerId: 'D1',
};
const PAID: Bill = { ...PENDING, billNo: 'BL-49764', receiptNo: 'RC-30954', billOutStanding: '0.00' };

const SERVICES = [
  { serviceDesc: text('Chest X-ray', 'أشعة الصدر'), totalServicePayable: '161.00' },
  { serviceDesc: text('Breathing test', 'فحص التنفس'), totalServicePayable: '92.00' },
];
const detailOf = (discAmount: string, paidAmount: string): BillDetail => ({
  serviceDetails: SERVICES,
  billTotal: [{ billAmount: '253.00', discAmount, paidAmount, payableByPatient: '138.00' }],
});

/** The cards of bills, and the sheet with what a bill is for, to which no page leads. */
@Component({
  selector: 'app-bills-page',
  imports: [BillCardComponent, IonButton, MissingPartComponent, PageComponent],
  template: `
    <app-page heading="Bills">
      <div class="v-stack">
        <app-missing-part />
        @for (entry of entries; track entry.bill) {
          <app-bill-card [bill]="entry.bill" (opened)="open(entry)" />
        }
        <ion-button size="small" class="v-soft" (click)="open({ bill: stranger, detail: {} })">
          A doctor and clinic that master data doesn't know
        </ion-button>
      </div>
    </app-page>
  `,
})
export class BillsPage {
  private readonly sheets = inject(Sheets);

  protected readonly entries = [
    { bill: PENDING, detail: detailOf('0', '0') },
    { bill: PAID, detail: detailOf('25.30', '227.70') },
  ];
  protected readonly stranger: Bill = {
    ...PAID,
    facilityId: '77',
    practitionerId: undefined,
    attendPractitionerId: 'D77',
    practitionerName: 'Dr. Yara Haddad',
  };

  constructor() {
    useDemoData({ enablePayRecentBill: 'Y' });
  }

  protected open({ bill, detail: billDetail }: { bill: Bill; detail: BillDetail }): void {
    void this.sheets.open(BillDetailModal, { patient: PATIENT, bill, billDetail }, { dismissible: true });
  }
}
