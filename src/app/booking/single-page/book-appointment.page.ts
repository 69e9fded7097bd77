import { Component, ElementRef, afterRenderEffect, inject, signal } from '@angular/core';
import type { ViewWillEnter, ViewWillLeave } from '@ionic/angular';
import { NavController } from '@ionic/angular/nav-controller';

import { CrashContext } from '../../core/crash/crash-context';
import type { BookingSelections } from '../../core/flows/booking-flow.types';
import type { FacilityServices } from '../../core/master/master.types';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { ApptChooseFacilityComponent } from '../../discovery/facility/appt-choose-facility.component';
import { ApptChoosePractitionerComponent } from '../../discovery/pickers/appt-choose-practitioner.component';
import { ApptChooseSpecialityComponent } from '../../discovery/pickers/appt-choose-speciality.component';
import { PageComponent } from '../../shared/widgets/page.component';
import { BookingFlowService } from '../../visits/appointments/booking-flow.service';
import { ApptChooseSlotComponent } from './appt-choose-slot.component';
import { ApptConfirmationComponent } from './appt-confirmation.component';
import { ApptQuickViewComponent } from './appt-quick-view.component';
import { type BookingStep, type BookingStepEvent, type Move, nextStep, stepBack } from './booking-steps';

/** A whole booking, or a change of one, on a single page. No page opens it yet. */
@Component({
  selector: 'app-book-appointment',
  imports: [
    ApptChooseFacilityComponent,
    ApptChoosePractitionerComponent,
    ApptChooseSlotComponent,
    ApptChooseSpecialityComponent,
    ApptConfirmationComponent,
    ApptQuickViewComponent,
    PageComponent,
    TranslatePipe,
  ],
  templateUrl: './book-appointment.page.html',
})
export class BookAppointmentPage implements ViewWillEnter, ViewWillLeave {
  private readonly flow = inject(BookingFlowService);
  private readonly crashContext = inject(CrashContext);
  private readonly navigation = inject(NavController);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected readonly appointmentBookingFlow = this.flow.getFlowResources();
  protected readonly bookingType = this.appointmentBookingFlow.bookingType;
  protected readonly facilities: FacilityServices[] = this.appointmentBookingFlow.resources ?? [];
  protected readonly currentPage = signal<BookingStep>('FACILITY');
  /** The steps share the record and change it in place. */
  protected appointmentFLowSelection: BookingSelections = {};
  protected flowCompleted = false;

  constructor() {
    const { prefillData } = this.appointmentBookingFlow;
    this.startSelections(this.bookingType === 'RESCHEDULE' ? prefillData : {});
    if (this.bookingType === 'RESCHEDULE') this.currentPage.set('SLOT');
    afterRenderEffect(() => {
      this.currentPage();
      this.beginAtTitle();
    });
  }

  ionViewWillEnter(): void {
    if (this.currentPage() === 'FACILITY' && !this.facilities.length) this.leave();
  }

  ionViewWillLeave(): void {
    this.crashContext.setPatientId(null);
  }

  protected handleEvent(event: BookingStepEvent): void {
    this.go(nextStep(this.currentPage(), event, this.appointmentFLowSelection, this.bookingType));
  }

  protected goBack(): void {
    this.go({ to: stepBack(this.currentPage(), this.bookingType, this.flowCompleted) });
  }

  private go({ to, choices, flowCompleted = this.flowCompleted }: Move): void {
    // A moved appointment brings no clinics with which another booking could begin.
    if (to === 'HOME' || (to === 'FACILITY' && !this.facilities.length)) return this.leave();
    if (this.flowCompleted && !flowCompleted) this.startSelections({});
    Object.assign(this.appointmentFLowSelection, choices);
    this.flowCompleted = flowCompleted;
    this.currentPage.set(to);
  }

  private startSelections(choices: BookingSelections | undefined): void {
    const { appointmentType } = this.appointmentBookingFlow;
    this.appointmentFLowSelection = { ...choices, appointmentType };
    this.appointmentBookingFlow.prefillData = this.appointmentFLowSelection;
  }

  private leave(): void {
    void this.navigation.navigateBack('/app');
  }

  /** The button that led to the step has gone, and the focus with it. */
  private beginAtTitle(): void {
    const title = this.host.querySelector('h1');
    if (!title || document.activeElement !== document.body) return;
    title.tabIndex = -1;
    title.focus({ preventScroll: true });
  }
}
