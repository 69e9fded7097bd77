/*
 * Renders the clinic search against the store and reads back its headings, rows, roles and live
 * regions as plain texts. The helper builds one component around a chosen answer for the recent
 * doctors and hands back a function that focuses the field or types into it, then lists what is on
 * screen. The first test steps through texts that match a doctor, a clinic, a speciality, a
 * symptom or nothing. The second holds a failed request, an empty answer and a guest against each
 * other.
 */
import { TestBed } from '@angular/core/testing';
import { EMPTY, type Observable, of } from 'rxjs';

import { sampleFacilities, sampleServices } from '../../../testing/master-data';
import { provideMemoryStore } from '../../../testing/memory-store';
import { BookingFlowService } from '../../visits/appointments/booking-flow.service';
import { MasterDataState } from '../../core/master/master-data.state';
import type { RecentPractitioner } from '../../core/master/master.types';
import { PatientFacilitiesService } from '../../core/requests/patient-facilities.service';
import { SessionStore } from '../../core/session/session.store';
import { AvailabilityMarks } from '../availability/availability-marks';
import { ClinicChooserStore } from './clinic-chooser.store';
import { ClinicSearchComponent } from './clinic-search.component';

describe('the panel of the clinic search', () => {
  const omar: RecentPractitioner = { resourceId: 'Omar', appointmenttype: 'HOSPITAL' };

  function open(recent: Observable<RecentPractitioner[]>, isLoggedIn = true) {
    const getRecentPractitioners = vi.fn(() => recent);
    TestBed.configureTestingModule({
      providers: [provideMemoryStore(), AvailabilityMarks, ClinicChooserStore],
    });
    // The spy has to stand before the component is created, because its constructor already asks
    // for the recent doctors. The login flag below is read by that same request, so it comes first
    // too.
    vi.spyOn(TestBed.inject(PatientFacilitiesService), 'getRecentPractitioners').mockImplementation(
      getRecentPractitioners,
    );
    TestBed.inject(SessionStore).setLoggedIn(isLoggedIn);
    const state = TestBed.inject(MasterDataState);
    state.facilities = sampleFacilities();
    state.facilityServices = sampleServices().slice(0, 3);
    TestBed.inject(BookingFlowService).setFlowResources(state.facilityServices, 'HOSPITAL');
    const store = TestBed.inject(ClinicChooserStore);
    store.setAppointmentType();
    const fixture = TestBed.createComponent(ClinicSearchComponent);
    const element = fixture.nativeElement as HTMLElement;
    /** Headings and rows, in their order. */
    const shown = (text?: string) => {
      // Without a text the panel is opened by focus alone and the stored text stays as it was. An
      // empty string would go the other way, through handleInput.
      if (text === undefined) store.search.clinicListSearchFocus();
      else store.search.handleInput(text);
      fixture.detectChanges();
      const parts = Array.from(element.querySelectorAll('h2, li .v-strong, [role], [aria-live]'));
      // Parts without text are dropped, so a live region with nothing to say leaves no gap in the
      // expected lists.
      return parts.map((part) => part.textContent.trim()).filter(Boolean);
    };
    return { getRecentPractitioners, shown };
  }

  it('shows each doctor seen before once, and with a text all that matches', () => {
    // Two visits to the same doctor: the ids are gathered in a Set, so one row is expected.
    const { shown } = open(of([omar, omar]));
    expect(shown()).toEqual(['Recently consulted', 'Dr Omar']);
    // Omar is found twice here, as a recent doctor and as a match. The symptoms are still being
    // loaded, so no count is given yet.
    expect(shown('oma')).toEqual(['Loading', 'Recently consulted', 'Dr Omar', 'Practitioner', 'Dr Omar']);
    expect(shown('al')).toEqual(['Results: 1', 'Clinic', 'Malqa']);
    expect(shown('ca')).toEqual(['Results: 1', 'Speciality', 'Cardiology']);
    expect(shown('zz')).toEqual(['Results: 0', 'No data found']);
    expect(shown('fev')).toEqual(['Loading', 'Symptom']);
  });

  it('tells a failure from a patient who has seen nobody, and asks for no guest', () => {
    // EMPTY completes without a value, and the panel is expected to treat that as a failure.
    expect(open(EMPTY).shown().join()).toContain('Try again');
    // A module that has already created a component can't be configured again, so it is reset
    // before the next call of the helper.
    TestBed.resetTestingModule();
    expect(open(of([])).shown()).toEqual([]);
    TestBed.resetTestingModule();
    const guest = open(of([omar]), false);
    // The answer would hold Omar, yet the list of calls stays empty: a guest is turned back before
    // the service is reached.
    expect([guest.shown(), guest.getRecentPractitioners.mock.calls]).toEqual([[], []]);
  });
});
