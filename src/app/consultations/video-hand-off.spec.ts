import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { of } from 'rxjs';

import { sampleServices } from '../../testing/master-data';
import { signedIn } from '../../testing/signed-in';
import { BookingFlowService } from '../visits/appointments/booking-flow.service';
import { MasterDataState } from '../core/master/master-data.state';
import { PatientFacilitiesService } from '../core/requests/patient-facilities.service';
import { VideoHandOff } from './video-hand-off';

const CHOOSER = '/book-appointment/choose-facility-pract-spec';

describe('the ways from consult now to a video visit', () => {
  it.each<[string, string[], (handOff: VideoHandOff) => void, string, string?, string?]>([
    ['from the busy screen', [], (way) => way.bookVideoAppt(), CHOOSER, 'ONSPOT'],
    [
      'there, with the quick view',
      ['QUICKVIEWFORVC'],
      (way) => way.bookVideoAppt(),
      '/book-appointment/FACILITYSPECIFIC',
      'ONSPOT',
    ],
    ['for a follow-up', [], (way) => way.handleVideoNavigation('CARD'), CHOOSER, undefined, 'CARD'],
    ['for one of an unknown speciality', [], (way) => way.handleVideoNavigation('XX'), CHOOSER],
    ['from the status page', [], (way) => way.bookFromStatus(), '/book-appointment/FACILITYSPECIFIC'],
    [
      'there, through a search',
      ['BOOKTHROUGHDISCOVERY'],
      (way) => way.bookFromStatus(),
      '/book-appointment/FACILITYUNSPECIFIC',
    ],
  ])('%s', (_, codes, take, address, bookedType, speciality) => {
    const navigateForward = vi.fn<(url: string, extras: { info?: object }) => void>();
    const list = sampleServices();
    signedIn(codes, [
      { provide: NavController, useValue: { navigateForward } },
      { provide: PatientFacilitiesService, useValue: { getFacilitiesWithAvailablePractitioner: () => of(list) } },
    ]);
    const state = TestBed.inject(MasterDataState);
    state.facilityServices = state.resourceMaster = list;
    take(TestBed.inject(VideoHandOff));
    const [url, { info }] = navigateForward.mock.calls[0];
    expect(url).toBe(address);
    if (speciality) expect(info).toMatchObject({ deeplink: { speciality: { specialityId: speciality } } });
    else expect(info).toBeUndefined();
    const { appointmentType, prefillData } = TestBed.inject(BookingFlowService).getFlowResources();
    expect([appointmentType, prefillData?.bookedType]).toEqual(['VIDEO', bookedType]);
  });
});
