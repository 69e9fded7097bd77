import { TestBed } from '@angular/core/testing';

import { sampleFacilities, sampleServices } from '../../../testing/master-data';
import { provideMemoryStore } from '../../../testing/memory-store';
import { MasterDataState } from '../../core/master/master-data.state';
import { Prompts } from '../../shared/prompts/prompts';
import { BookingFlowService } from '../../visits/appointments/booking-flow.service';
import { AvailabilityMarks } from '../availability/availability-marks';
import { ClinicChooserStore } from './clinic-chooser.store';
import { ClinicListComponent } from './clinic-list.component';

it('a double tap opens a clinic’s details once', () => {
  TestBed.configureTestingModule({ providers: [provideMemoryStore(), AvailabilityMarks, ClinicChooserStore] });
  const open = vi.spyOn(TestBed.inject(Prompts), 'open').mockReturnValue(new Promise(() => undefined));
  const state = TestBed.inject(MasterDataState);
  state.facilities = sampleFacilities();
  state.facilityServices = sampleServices();
  TestBed.inject(BookingFlowService).setFlowResources(state.facilityServices, 'HOSPITAL');
  TestBed.inject(ClinicChooserStore).setAppointmentType();
  const fixture = TestBed.createComponent(ClinicListComponent);
  fixture.detectChanges();
  const details = (fixture.nativeElement as HTMLElement).querySelector<HTMLElement>('.more button')!;
  details.click();
  details.click();
  expect(open).toHaveBeenCalledOnce();
});
