import { Component, computed, inject, input, output } from '@angular/core';
import type { OnInit } from '@angular/core';
import { forkJoin, map } from 'rxjs';

import { PractitionerControls } from '../../visits/appointments/practitioner-controls';
import { CrashContext } from '../../core/crash/crash-context';
import { DeviceInfoService } from '../../core/device/device-info.service';
import type { BookingFlow, BookingSelections } from '../../core/flows/booking-flow.types';
import { selectedFacilityId } from '../../core/flows/selections';
import { MoneyService } from '../../core/language/money.service';
import { PermissionService } from '../../core/permissions/permission.service';
import { MasterTranslatePipe } from '../../core/translate/master-translate.pipe';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { AskPatient } from '../../family/choose-patient/open-patient-question';
import { DisplayCurrencyComponent } from '../../shared/widgets/display-currency.component';
import { Load } from '../../shared/widgets/load-state/load';
import { LoadStateComponent } from '../../shared/widgets/load-state/load-state.component';
import { PageComponent } from '../../shared/widgets/page.component';
import { SummaryRowComponent } from '../../shared/widgets/summary-row.component';
import { PayFooterComponent, type FootButton } from '../../visits/checkout/pay-footer.component';
import { PriceBreakdownComponent } from '../../visits/checkout/price-breakdown.component';
import type { Booking } from '../confirm/booking-bodies';
import { footButtons, type FootAction } from '../confirm/foot-buttons';
import { AppointmentChargesService } from '../../visits/appointments/appointment-charges.service';
import { bookingCharge, calculatePayable } from '../../visits/price/charge-details';
import { BookingDoctorPipe } from '../../visits/checkout/booking-doctor';
import { FormerTimeComponent } from '../../visits/checkout/former-time.component';
import { SlotTimeComponent } from '../../visits/checkout/slot-time.component';
import { generateChargeRequest, reviewRows, visitOf } from './review';
import { ReviewPayment } from './review-payment';
import type { BookingStepEvent } from './booking-steps';

/** Who, when, where and how much, and the buttons that make it so. */
@Component({
  selector: 'app-appt-confirmation',
  imports: [
    BookingDoctorPipe,
    DisplayCurrencyComponent,
    FormerTimeComponent,
    LoadStateComponent,
    MasterTranslatePipe,
    PageComponent,
    PayFooterComponent,
    PriceBreakdownComponent,
    SlotTimeComponent,
    SummaryRowComponent,
    TranslatePipe,
  ],
  providers: [ReviewPayment],
  templateUrl: './appt-confirmation.component.html',
})
export class ApptConfirmationComponent implements OnInit {
  readonly selections = input.required<BookingSelections>();
  readonly bookingType = input<BookingFlow['bookingType']>();
  readonly close = output<BookingStepEvent>();
  readonly back = output();

  private readonly charges = inject(AppointmentChargesService);
  protected readonly payment = inject(ReviewPayment);
  private readonly controls = inject(PractitionerControls);
  private readonly askPatient = inject(AskPatient);
  private readonly device = inject(DeviceInfoService);
  private readonly money = inject(MoneyService);
  private readonly crashContext = inject(CrashContext);

  protected readonly isDisplayPrice = inject(PermissionService).canViewOption('DISPLAYPRICEINFO');
  /** The step comes only after slot and patient. */
  protected readonly booking = computed(() => this.selections() as Booking);
  protected readonly isReschedule = computed(() => this.bookingType() === 'RESCHEDULE');
  protected readonly facilityOf = selectedFacilityId;
  protected readonly price = new Load(() => this.getAppointmentCharges());
  protected readonly rows = computed(() => {
    const charge = this.price.value();
    return charge ? reviewRows(charge) : [];
  });

  ngOnInit(): void {
    this.price.load();
  }

  protected isBooked(): boolean {
    return !!this.selections().confirmObj;
  }

  protected footButtons(): FootButton<FootAction>[] {
    const { selectedPractitioner: id, selectedPractitionerObj: doctor, appointmentType } = this.booking();
    const kind = appointmentType === 'VIDEO' ? 'VC' : 'VISIT';
    const allows = (code: string) =>
      this.controls.checkPractitionerControls(selectedFacilityId(this.booking()), id, `${code}${kind}`, doctor);
    return footButtons({
      booked: this.isBooked(),
      state: this.price.state() === 'content' ? 'COMPLETE' : 'FETCH',
      moving: this.isReschedule(),
      canPay: allows('PAYONBOOK') && !!this.price.value()?.yetToPay,
      canPayLater: allows('PAYLATER'),
      applePay: false,
      canView: false,
    });
  }

  protected async act(action: FootAction): Promise<void> {
    if (action === 'HOME') return this.close.emit({ event: 'move', state: 'HOME' });
    if (action === 'NAVBACK' || action === 'NEW' || action === 'VIEW_APPT') return;
    this.payment.netPayable = this.price.value()?.netPayable;
    const word = await this.payment.act(this.booking(), action);
    if (word === 'TIME') return this.back.emit();
    const { confirmObj: data } = this.selections();
    if (data) this.close.emit({ event: 'update', state: 'confirm', data });
    if (word === 'NEW_APPT') this.close.emit({ event: 'move', state: 'REINIT' });
    if (word === 'HOME') this.close.emit({ event: 'move', state: 'HOME' });
  }

  protected changePatient(): Promise<void> {
    return this.payment.alone(async () => {
      const { selectedPatient, selectedSlot } = this.booking();
      const filters = { facilityId: selectedSlot.facility };
      const patient = await this.askPatient.swap(selectedPatient, { filters, slot: selectedSlot });
      if (!patient) return;
      this.selections().selectedPatient = patient;
      this.crashContext.setPatientId(patient.uhid);
      this.payment.problem = undefined;
      this.price.load();
    });
  }

  private getAppointmentCharges() {
    const booking = this.booking();
    return forkJoin([
      this.charges.getConsultationCharge([generateChargeRequest(booking, this.device.getVersionInfo())]),
      this.charges.getConsultationDiscount([visitOf(booking)]),
    ]).pipe(map(([[reply], [criterion]]) => calculatePayable(bookingCharge(reply, criterion), this.money)));
  }
}
