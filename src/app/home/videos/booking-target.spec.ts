import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';

import { sampleFacilities, sampleServices } from '../../../testing/master-data';
import { provideMemoryStore } from '../../../testing/memory-store';
import { provideServer } from '../../../testing/server';
import { BookingFlowStore } from '../../core/flows/booking-flow.store';
import { MasterDataState } from '../../core/master/master-data.state';
import { type BookingTarget, VideoBooking } from './booking-target';

/** Omar sees patients at "10" and "20", Sara also by video; Reem works at a clinic that is hidden from patients. */
function booking(): VideoBooking {
  TestBed.configureTestingModule({
    providers: [
      provideServer(),
      provideMemoryStore(),
      provideRouter([]),
      { provide: NavController, useValue: { navigateForward: vi.fn() } },
    ],
  });
  const state = TestBed.inject(MasterDataState);
  state.facilities = sampleFacilities();
  state.facilityServices = sampleServices();
  for (const { facilityId, practitioners } of state.facilityServices) {
    for (const doctor of practitioners ?? []) doctor.facilityId = facilityId;
  }
  return TestBed.inject(VideoBooking);
}

describe('a video’s booking', () => {
  it.each([
    ['H', 'Omar', '20', 'CARD', 'HOSPITAL'],
    ['H', 'Omar', '10', 'CARD', 'HOSPITAL'],
    ['H', 'Omar', '10', 'EMRS', undefined],
    ['H', 'Sara', '20', 'EMRS', undefined],
    ['H', 'Reem', '30', 'DERM', undefined],
    ['V', 'Sara', '10', 'EMRS', 'VIDEO'],
    ['V', 'Omar', '10', 'CARD', undefined],
    ['V', 'Reem', '30', 'DERM', undefined],
  ])('"%s" with %s at %s for %s: %s', (appointmentType, resourceId, facility, speciality, expected) => {
    const service = booking();
    let target: BookingTarget | undefined;
    service.find({ appointmentType, resourceId, facility, speciality }).subscribe((found) => (target = found));
    expect(target?.appointmentType).toBe(expected);
    if (!target) return;

    service.bookAppt(target, { id: 7, src: '' });
    expect(TestBed.inject(BookingFlowStore).getFlowResources()).toMatchObject({
      appointmentType: expected,
      prefillData: {
        selectedFacility: { facilityId: facility },
        selectedSpeciality: speciality,
        selectedPractitioner: resourceId,
        selectedVideo: { id: 7 },
      },
    });
  });
});
