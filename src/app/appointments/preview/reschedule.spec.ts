import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { provideMemoryStore } from '../../../testing/memory-store';
import { BookingFlowService } from '../../visits/appointments/booking-flow.service';
import type { ScheduleFlags } from '../../core/flows/appointment.types';
import { Reschedule } from './reschedule';

it('selects the appointment that it moves, whichever was opened last', async () => {
  const navigateForward = vi.fn();
  TestBed.configureTestingModule({
    providers: [provideMemoryStore(), { provide: NavController, useValue: { navigateForward } }],
  });
  const flow = TestBed.inject(BookingFlowService);
  flow.setSelectedAppointment({ appointmentId: 'A' });
  const flags = { reschedulePolicyStatus: { allowed: true, reschedulePolicyValid: true } } as ScheduleFlags;
  await TestBed.inject(Reschedule).openRescheduleAppointment({ appointmentId: 'B' }, flags);

  expect(flow.getSelectedAppointment()?.appointmentId).toBe('B');
  expect(flow.getFlowResources().prefillData?.appoointmentId).toBe('B');
});
