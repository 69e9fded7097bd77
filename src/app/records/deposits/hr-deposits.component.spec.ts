import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { sampleFacilities } from '../../../testing/master-data';
import { MODHI, NORA, recordOf, signInWithRecords } from '../../../testing/records';
import { server } from '../../../testing/server';
import { drawn } from '../../../testing/signed-in';
import { UNFRIENDLY } from '../../../testing/unfriendly';
import type { Facility } from '../../core/master/master.types';
import { MasterDataState } from '../../core/master/master-data.state';
import { PermissionService } from '../../core/permissions/permission.service';
import { Sheets } from '../../core/ui/sheets';
import { BillsService } from '../data/bills.service';
import { HrDepositsComponent } from './hr-deposits.component';

const DEPOSITS = '/payments/getDepositByPatientId';
const deposit = (amount: number, date = '2026-03-12') => ({ date, paymentMode: 'Card', amount });

function open(patient: object | undefined) {
  TestBed.inject(MasterDataState).facilities = sampleFacilities();
  const { fixture, page, find } = drawn(HrDepositsComponent);
  const reported: Facility[] = [];
  page.facilityChange.subscribe(({ selectedFacility }) => reported.push(selectedFacility));
  fixture.componentRef.setInput('patient', patient);
  fixture.detectChanges();
  const text = async () => (await find('app-load-state'))[0].textContent.trim();
  const amounts = async () => (await find('app-deposit-row app-display-currency')).map((one) => one.textContent.trim());
  const chooseOther = async () => {
    vi.spyOn(TestBed.inject(Sheets), 'open').mockResolvedValue({ state: true, selected: sampleFacilities()[1] });
    (await find('app-facility-choice button'))[0].click();
    await find('app-load-state');
  };
  const requests = () => TestBed.inject(HttpTestingController).match(({ url }) => url.endsWith(DEPOSITS));
  return {
    amounts,
    chooseOther,
    find,
    fixture,
    reported: () => reported.map(({ facilityId }) => facilityId),
    requests,
    text,
  };
}

afterEach(server.expectIdle);

it('reports whose deposits it shows, and drops what comes late for another facility', async () => {
  signInWithRecords();
  const { amounts, chooseOther, reported, requests } = open(recordOf(MODHI));
  expect(reported()).toEqual(['10']);
  await chooseOther();
  const [late, request] = requests();
  expect([late.cancelled, request.request.body]).toEqual([true, { facilityId: '20', patientId: 'M10' }]);
  request.flush({ status: 'SUCCESS', data: [deposit(250)] });
  expect([await amounts(), reported()]).toEqual([['SAR 250.00'], ['10', '20']]);
});

it('shows what was paid in at the chosen hospital under either of her numbers, the latest first', async () => {
  signInWithRecords();
  const { amounts, chooseOther, requests } = open(recordOf(NORA));
  requests();
  await chooseOther();
  const [first, second] = requests();
  expect([first.request.body, second.request.body]).toEqual([
    { facilityId: '20', patientId: 'N10', isToastBlock: true },
    { facilityId: '20', patientId: 'N20' },
  ]);
  first.flush({ status: 'SUCCESS', data: [deposit(1)] });
  second.flush({ status: 'SUCCESS', data: [deposit(3, '2026-04-01'), deposit(700, '2026-01-02')] });
  expect(await amounts()).toEqual(['SAR 3.00', 'SAR 1.00', 'SAR 700.00']);
});

it('asks under one number alone where each is a patient of its own', async () => {
  signInWithRecords(['GROUPPATIENTSBYFACILITY']);
  const { chooseOther, requests } = open(recordOf(NORA));
  requests();
  await chooseOther();
  expect(requests().map(({ request }) => request.body as object)).toEqual([{ facilityId: '20', patientId: 'N10' }]);
});

it('says what is missing when one number’s answer failed, and asks again', async () => {
  signInWithRecords();
  const { amounts, find, requests, text } = open(recordOf(NORA));
  const answer = (ofSecond: object[]) => {
    const [first, second] = requests();
    first.flush(null, { status: 502, statusText: 'Bad Gateway' });
    second.flush({ status: 'SUCCESS', data: ofSecond });
  };
  answer([deposit(700)]);
  expect([await amounts(), (await find('app-missing-part')).length]).toEqual([['SAR 700.00'], 1]);
  (await find('app-missing-part button'))[0].click();
  // Nothing came now: there may be some all the same.
  answer([]);
  expect(await text()).toContain('We could not load this.');
});

it('loads again after a deposit', async () => {
  signInWithRecords();
  const { amounts } = open(recordOf(MODHI));
  await server.answer(DEPOSITS, [deposit(1)]);
  TestBed.inject(BillsService).noteDepositPaid();
  await server.answer(DEPOSITS, [deposit(2), deposit(1)]);
  expect(await amounts()).toEqual(['SAR 2.00', 'SAR 1.00']);
});

it.each(UNFRIENDLY)('never calls $name "no deposits"', async ({ give }) => {
  signInWithRecords();
  const { text } = open(recordOf(MODHI));
  await give(DEPOSITS);
  expect(await text()).toContain('We could not load this.');
});

it.each([
  ['no patient', undefined, 'No deposits found'],
  ['a patient of no clinic', { ...NORA, facilityid: undefined }, 'No deposits found'],
  ['a clinic that master data doesn’t know', { ...NORA, facilityid: '99' }, 'We could not load this.'],
])('asks nothing for %s', async (_, patient, told) => {
  signInWithRecords();
  const { reported, text } = open(patient);
  expect([await text(), reported()]).toEqual([expect.stringContaining(told), []]);
});

it('knows the number’s own clinic while the patient’s own clinics can’t be had', async () => {
  signInWithRecords();
  TestBed.inject(PermissionService).updateZiVidPermissions({ resourceListing: 'API' });
  const { amounts, reported } = open(recordOf(MODHI));
  expect(await server.answer(DEPOSITS, [deposit(1)])).toMatchObject({ facilityId: '10' });
  expect([await amounts(), reported()]).toEqual([['SAR 1.00'], ['10']]);
});
