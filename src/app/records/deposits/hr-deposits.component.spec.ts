import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { sampleFacilities } from '../../../testing/master-data';
import { NORA, recordOf, signInWithRecords } from '../../../testing/records';
import { server } from '../../../testing/server';
import { drawn } from '../../../testing/signed-in';
import { UNFRIENDLY } from '../../../testing/unfriendly';
import type { Facility } from '../../core/master/master.types';
import { MasterDataState } from '../../core/master/master-data.state';
import { Sheets } from '../../core/ui/sheets';
import { BillsService } from '../data/bills.service';
import { HrDepositsComponent } from './hr-deposits.component';

const DEPOSITS = '/payments/getDepositByPatientId';
const deposit = (amount: number) => ({ date: '2026-03-12', paymentMode: 'Card', amount });

function open(patient: object | undefined) {
  TestBed.inject(MasterDataState).facilities = sampleFacilities();
  const { fixture, page, find } = drawn(HrDepositsComponent);
  const reported: Facility[] = [];
  page.facilityChange.subscribe(({ selectedFacility }) => reported.push(selectedFacility));
  fixture.componentRef.setInput('patient', patient);
  fixture.detectChanges();
  const text = async () => (await find('app-load-state'))[0].textContent.trim();
  const amounts = async () => (await find('app-deposit-row app-display-currency')).map((one) => one.textContent.trim());
  return { amounts, find, fixture, reported: () => reported.map(({ facilityId }) => facilityId), text };
}

afterEach(server.expectIdle);

it('reports whose deposits it shows, and drops what comes late for another facility', async () => {
  signInWithRecords();
  const { amounts, find, reported } = open(recordOf(NORA));
  expect(reported()).toEqual(['10']);
  vi.spyOn(TestBed.inject(Sheets), 'open').mockResolvedValue({ state: true, selected: sampleFacilities()[1] });
  (await find('app-facility-choice button'))[0].click();
  await find('app-load-state');
  const [late, request] = TestBed.inject(HttpTestingController).match(({ url }) => url.endsWith(DEPOSITS));
  expect([late.cancelled, request.request.body]).toEqual([true, { facilityId: '20', patientId: 'N10' }]);
  request.flush({ status: 'SUCCESS', data: [deposit(250)] });
  expect([await amounts(), reported()]).toEqual([['SAR 250.00'], ['10', '20']]);
});

it('loads again after a deposit', async () => {
  signInWithRecords();
  const { amounts } = open(recordOf(NORA));
  await server.answer(DEPOSITS, [deposit(1)]);
  TestBed.inject(BillsService).noteDepositPaid();
  await server.answer(DEPOSITS, [deposit(2), deposit(1)]);
  expect(await amounts()).toEqual(['SAR 2.00', 'SAR 1.00']);
});

it.each(UNFRIENDLY)('never calls $name "no deposits"', async ({ give }) => {
  signInWithRecords();
  const { text } = open(recordOf(NORA));
  await give(DEPOSITS);
  expect(await text()).toContain('We could not load this.');
});

it.each([
  ['no patient', undefined],
  ['a facility that master data doesn’t know', { ...NORA, facilityid: '99' }],
])('asks nothing for %s', async (_, patient) => {
  signInWithRecords();
  const { reported, text } = open(patient);
  expect([await text(), reported()]).toEqual(['No deposits found', []]);
});
