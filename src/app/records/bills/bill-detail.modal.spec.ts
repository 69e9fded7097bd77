import { TestBed } from '@angular/core/testing';
import { IonModalToken } from '@ionic/angular/ion-modal-token';

import { practitioner, sampleFacilities, speciality } from '../../../testing/master-data';
import { NORA, signInWithRecords } from '../../../testing/records';
import { MasterDataState } from '../../core/master/master-data.state';
import type { Bill, BillDetail } from '../data/records.types';
import { BillDetailModal } from './bill-detail.modal';

function shown(bill: Partial<Bill>, billDetail: BillDetail): (selector: string) => string[] {
  signInWithRecords([], [{ provide: IonModalToken, useValue: {} }]);
  const state = TestBed.inject(MasterDataState);
  state.facilities = sampleFacilities();
  state.facilityServices = [
    { facilityId: '20', practitioners: [practitioner('Reem', 'DERM')], specialities: [speciality('DERM', 'Skin')] },
  ];
  const fixture = TestBed.createComponent(BillDetailModal);
  const inputs = { patient: NORA, bill: { billNo: 'B1', ...bill }, billDetail };
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  fixture.detectChanges();
  const element = fixture.nativeElement as HTMLElement;
  return (selector) => [...element.querySelectorAll(selector)].map(({ textContent }) => textContent.trim());
}

it.each<[string, BillDetail['billTotal'], string[]]>([
  [
    'nothing paid',
    [{ billAmount: 90, discAmount: '0.00', paidAmount: '0.00', payableByPatient: 90 }],
    ['Total amount: SAR 90.00', 'Payable amount: SAR 90.00'],
  ],
  [
    'a discount, paid',
    [{ billAmount: 90, discAmount: 9, paidAmount: 81, payableByPatient: 0 }],
    ['Total amount: SAR 90.00', 'Discount: − SAR 9.00', 'Paid amount: SAR 81.00'],
  ],
])('shows what belongs to a bill with %s', (_, billTotal, rows) => {
  const texts = shown({}, { serviceDetails: [{ serviceDesc: 'X-ray', totalServicePayable: 90 }], billTotal });
  const amounts = texts('dd');
  const lines = texts('dt').map((name, line) => `${name}: ${amounts[line]}`);
  expect(lines.slice(2)).toEqual(['X-ray: SAR 90.00', ...rows]);
});

it.each<[string, Partial<Bill>, string[]]>([
  [
    'as master data names them',
    { practitionerId: 'Reem', facilityId: '20', clinicName: 'Ward' },
    ['Dr Reem', 'Skin', 'Malqa'],
  ],
  [
    'as the bill names them',
    { attendPractitionerId: 'Omar', practitionerName: 'Dr. Omar', facilityId: '99', clinicName: 'Ward' },
    ['Dr. Omar', '-', 'Ward'],
  ],
])('shows doctor and place %s, and no total without one', (_, bill, names) => {
  const texts = shown(bill, {});
  expect(texts('.v-row:last-child .v-grow > span')).toEqual(names);
  expect(texts('dt')).toHaveLength(2);
});
