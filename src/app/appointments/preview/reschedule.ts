import { Injectable, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { BookingFlowService } from '../../visits/appointments/booking-flow.service';
import type { Appointment, ScheduleFlags } from '../../core/flows/appointment.types';
import type { PackageHomeCareHandOver } from '../../packages/data/packages.types';
import { VisitFlow } from '../../home-care/data/visit-flow';
import { Prompts } from '../../shared/prompts/prompts';
import { PackageMove } from './package-move';

/** Starts moving an appointment; the booking pages do the rest. */
@Injectable({ providedIn: 'root' })
export class Reschedule {
  private readonly flow = inject(BookingFlowService);
  private readonly packages = inject(PackageMove);
  private readonly homeVisits = inject(VisitFlow);
  private readonly prompts = inject(Prompts);
  private readonly navigation = inject(NavController);

  async openRescheduleAppointment(appointment: Appointment, flags: ScheduleFlags): Promise<void> {
    if (!flags.reschedulePolicyStatus?.reschedulePolicyValid) return this.showRescheduleAlert();
    if (appointment.packageInfo) return this.handlePackageNavigation(appointment);
    if (appointment.appointmentType === 'HC') return this.moveHomeVisit(appointment);
    this.flow.setRescheduleResources(appointment);
    await this.navigation.navigateForward('/book-appointment/choose-slot');
  }

  /** The booking page takes the new time; of a visit at home the page of the place comes first. */
  private async handlePackageNavigation(appointment: Appointment): Promise<void> {
    const state = this.packages.stateOf(appointment);
    if (!state) return this.showRescheduleAlert();
    if (appointment.packageInfo?.modeOfService === 'CLINIC' || state.consultationSelections) {
      await this.navigation.navigateForward('/health-package/health-package-dtl/health-package-slot', { info: state });
      return;
    }
    const info: PackageHomeCareHandOver = {
      selectedPackage: state.selectedPackage,
      from: 'PACKAGE',
      workflow: 'PACKAGE',
      navigationState: state,
    };
    await this.navigation.navigateForward('/home-care-service-location', { info });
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
