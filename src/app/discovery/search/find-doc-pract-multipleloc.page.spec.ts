import { TestBed } from '@angular/core/testing';

import { draw, signInFamily } from '../../../testing/family';
import { BookingFlowService } from '../../visits/appointments/booking-flow.service';
import type { DiscoveredPractitioner } from '../../visits/appointments/discovered-practitioner.types';
import { DoctorSearchState } from '../data/doctor-search-state';
import { FindDocPractMultiplelocPage } from './find-doc-pract-multipleloc.page';

const named = (name: string) => ({ names: [{ locale: 'en', name }] });

function place(facilityId: string, fields: Partial<DiscoveredPractitioner> = {}): DiscoveredPractitioner {
  return {
    resourceId: 'D1',
    resourceName: named('Dr Reem'),
    specialityId: 'FAM',
    specialityDesc: named('Family medicine'),
    facilityId,
    facilityLocalNames: named(`Clinic ${facilityId}`),
    schedulerControls: {
      locationCharges: [{ charges: '100' }],
      videoConsultCharge: '80',
      daysAvailable: { sun: 'true', mon: 'false', tue: 'true' },
    },
    ...fields,
  };
}

function open(type: string) {
  const world = signInFamily({ codes: ['DISPLAYPRICEINFO'] });
  const flow = TestBed.inject(BookingFlowService);
  flow.setFlowResources([], type);
  TestBed.inject(DoctorSearchState).setDiscoveredPractitioner([
    place('10', { time: 'Sun, 10:00' }),
    place('20', { type: 'VIDEO' }),
  ]);
  return { ...world, flow, ...draw(FindDocPractMultiplelocPage) };
}

it('tells of each place when the doctor is there; only a clinic has directions', async () => {
  const { all } = open('HOSPITAL');
  const cards = (await all('.v-card')).map((card) => ({
    text: card.innerText || card.textContent,
    buttons: card.querySelectorAll('button').length,
  }));
  expect(cards).toMatchObject([{ buttons: 1 }, { buttons: 0 }]);
  expect(cards[0].text).toMatch(/Clinic 10.*Next available on\s+Sun, 10:00.*Sun, Tue/s);
  expect(cards[1].text).toMatch(/Clinic 20.*Next available on\s+-/s);
});

it.each([
  ['HOSPITAL', '100.00'],
  ['VIDEO', '80.00'],
])('shows what a visit of the type %s costs', async (type, charge) => {
  const amounts = (await open(type).all('app-display-currency')).map(({ textContent }) => textContent.trim());
  expect(amounts).toHaveLength(3);
  for (const amount of amounts) expect(amount).toContain(charge);
});

it('books at the place that was tapped', async () => {
  const { all, flow, navigation } = open('HOSPITAL');
  (await all('ion-button'))[1].click();
  expect(flow.getFlowResources().prefillData).toMatchObject({
    selectedFacility: { facilityId: '20' },
    selectedPractitioner: 'D1',
    selectedSpeciality: 'FAM',
  });
  expect(navigation.navigateForward).toHaveBeenCalledWith('/book-appointment/choose-slot');
});
