import { Injectable, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { BookingFlowService } from '../../booking/data/booking-flow.service';
import type { Appointment, ScheduleFlags } from '../../core/flows/appointment.types';
import { VisitFlow } from '../../home-care/data/visit-flow';
import { Prompts } from '../../prompt/prompts';

/** Starts moving an appointment; the booking pages do the rest. */
@Injectable({ providedIn: 'root' })
export class Reschedule {
  private readonly flow = inject(BookingFlowService);
  private readonly homeVisits = inject(VisitFlow);
  private readonly prompts = inject(Prompts);
  private readonly navigation = inject(NavController);

  async openRescheduleAppointment(appointment: Appointment, flags: ScheduleFlags): Promise<void> {
    if (!flags.reschedulePolicyStatus?.reschedulePolicyValid) return this.showRescheduleAlert();
    if (appointment.appointmentType === 'HC') return this.moveHomeVisit(appointment);
    this.flow.setRescheduleResources(appointment);
    // The one whose calendar event then moves.
    this.flow.setSelectedAppointment(appointment);
    await this.navigation.navigateForward('/book-appointment/choose-slot');
  }

  private async moveHomeVisit(appointment: Appointment): Promise<void> {
    if (!this.homeVisits.beginMove(appointment)) return this.showRescheduleAlert();
    await this.navigation.navigateForward('/homr-care-slots');
  }

  private async showRescheduleAlert(): Promise<void> {
    await this.prompts.open({
      type: 'RESCHEDULEOVERLAP',
      label: 'RESCHEDULEAPPT#LABEL#UNABLE#TO#RESCHEDULE',
      message: 'RESCHEDULEAPPT#MSG#UNABLE#TO#RESCHEDULE',
    });
  }
}
