import { Injectable, inject } from '@angular/core';
import { tap } from 'rxjs';

import { DeviceInfoService } from '../../core/device/device-info.service';
import type { BookingReply, TransactionResult } from '../../core/flows/booking-flow.types';
import { selectedFacilityId } from '../../core/flows/selections';
import { FixedAnswers } from '../../core/settings/fixed-answers';
import { BookingFlowStore } from '../../core/flows/booking-flow.store';
import { Prompts } from '../../shared/prompts/prompts';
import { CheckoutRun, type OrderEnd } from '../../visits/checkout/checkout-run';
import { LastProblem } from '../../visits/checkout/last-problem';
import { BookingApiService } from '../../visits/appointments/booking-api.service';
import { BookingFlowService } from '../../visits/appointments/booking-flow.service';
import { generateTransactionParams } from '../../visits/payment/transaction-params';
import { resultHeading } from '../../visits/checkout/appointment-success.modal';
import { BookingAnalytics } from './booking-analytics';
import {
  generateRegistrationParams,
  generateRescheduleParams,
  isVideo,
  orderOf,
  subjectOf,
  type Booking,
} from './booking-bodies';
import { BookingCharges } from './booking-charges';
import { BookingEnding, typeOf } from './booking-ending';

export type BookingAction = 'PAY' | 'APPLEPAY' | 'PAYLATER' | 'BOOK' | 'RESCHEDULE';

/** Pays, books or moves, and takes what comes of it. */
@Injectable()
export class BookingPayment extends LastProblem {
  private readonly run = inject(CheckoutRun);
  private readonly charges = inject(BookingCharges);
  private readonly api = inject(BookingApiService);
  private readonly ending = inject(BookingEnding);
  private readonly prompts = inject(Prompts);
  private readonly analytics = inject(BookingAnalytics);
  private readonly device = inject(DeviceInfoService);
  private readonly answers = inject(FixedAnswers);
  private readonly bookingFlow = inject(BookingFlowStore);

  referralCode = '';
  /** The appointment that is moved; its calendar event then moves too. */
  private readonly moved = inject(BookingFlowService).getSelectedAppointment();

  isBooked(booking: Booking): boolean {
    return booking.bookedSubject === subjectOf(booking);
  }

  /** Money may have been taken for this visit. */
  isUnread(booking: Booking): boolean {
    return this.run.isUnread(orderOf(booking));
  }

  async initBookAppointment(booking: Booking, action: BookingAction): Promise<void> {
    this.beginTry();
    const needsTerms = isVideo(booking) && action !== 'BOOK' && action !== 'RESCHEDULE';
    if (needsTerms && (await this.prompts.open({ type: 'VCTC' })) !== 'AGREE') return;
    if (action === 'PAY' || action === 'APPLEPAY') return this.initTransaction(booking, action === 'APPLEPAY');
    if (action === 'RESCHEDULE') return this.rescheduleAppointment(booking);
    return this.bookAppointment(booking, action === 'BOOK');
  }

  /** Reads the outcome that couldn't be read, and starts nothing. */
  async checkPayment(booking: Booking): Promise<void> {
    this.beginTry();
    await this.take(booking, await this.run.check(orderOf(booking)));
  }

  private async bookAppointment(booking: Booking, mayNeedApproval: boolean): Promise<void> {
    const body = this.registration(booking, 'N', mayNeedApproval && this.charges.needsApproval);
    const send = (flags: object) =>
      this.api.confirmAppointment({ ...body, ...flags }).pipe(
        tap(({ amount, apptRefNumber }) => {
          const option = Number(amount) > 0 ? 'Pay Later' : 'Confirm Appt';
          this.analytics.track(booking, 'step_option_payment', { payment_option: option, value: 0 });
          this.analytics.track(booking, 'appointment_confirmation', { value: 0, booking_no: apptRefNumber });
        }),
      );
    await this.take(booking, await this.run.book(orderOf(booking), send));
  }

  private async rescheduleAppointment(booking: Booking): Promise<void> {
    const body = generateRescheduleParams(booking, this.charges.terms);
    // The time may have been taken, and the slot page must not offer it again.
    this.bookingFlow.needsFreshSlots = true;
    const end = await this.run.book(orderOf(booking), (flags) => this.api.rescheduleAppointment({ ...body, ...flags }));
    if (end.end === 'done') this.bookingFlow.needsFreshSlots = false;
    await this.take(booking, end);
  }

  private async initTransaction(booking: Booking, applePay: boolean): Promise<void> {
    const { chargeDetails, billingGroup } = this.charges.terms;
    if (!chargeDetails?.yetToPay) return;
    const { netPayable: value } = chargeDetails;
    const { selectedPatient, selectedSlot, appointmentType } = booking;
    const subject = subjectOf(booking);
    const means = applePay ? 'Apple Pay' : 'Card';
    const track = (action: string, data: object) => this.analytics.track(booking, action, data);

    track('step_option_payment', { payment_option: billingGroup === 'CASH' ? means : 'Insurance', value });
    const end = await this.run.pay(orderOf(booking), {
      request: generateTransactionParams(selectedPatient, value, 'APPTBK'),
      registration: this.registration(booking, 'Y'),
      context: {
        patientId: selectedPatient.uhid,
        appointmentType,
        facilityId: selectedFacilityId(booking),
        apptDate: `${selectedSlot.date} ${selectedSlot.time}`,
      },
      applePay,
      isClosed: () => !this.page.isInFront(),
      onApplePayAccepted: (orderId, paid) =>
        track('step_option_payment', { payment_option: means, value: paid, orderId }),
      onPaid: ({ result }) => {
        this.markBooked(booking, result, subject);
        const { amount, apptRefNumber } = result.response ?? {};
        track('appointment_confirmation', { payment_option: means, value: amount, booking_no: apptRefNumber });
      },
    });
    if (end.end === 'closed') track('payment_failed', { payment_option: means, value });
    await this.take(booking, end);
  }

  private async take(booking: Booking, end: OrderEnd): Promise<void> {
    if (end.end === 'open') return this.tell(end.problem);
    const appointment = end.end === 'done' && { ...this.registration(booking, 'N'), ...end.reply };
    if (appointment) {
      this.markBooked(booking, end.made);
      this.ending.note(booking, appointment, this.moved);
    }
    if (end.end === 'declined') booking.paymentError = true;
    if (end.end === 'closed' || !(await this.inFront(end, resultHeading(booking, typeOf(booking))))) return;
    if (end.end === 'taken') return this.ending.openTimeSlotUnavailable(booking, end.mayBeOwnHold);
    if (appointment) return this.ending.announce(booking, appointment);
    if ((await this.ending.openApptReview(booking)) === 'RETRY') await this.initBookAppointment(booking, 'PAY');
  }

  private registration(booking: Booking, flag: 'Y' | 'N', insuranceApprovalReq = false) {
    const extras = {
      referralCode: this.referralCode,
      insuranceApprovalReq,
      deviceInfo: this.device.getDeviceInfo(),
      appversion: this.answers.getAppVersionNo(),
    };
    return generateRegistrationParams(booking, this.charges.terms, extras, flag);
  }

  private markBooked(
    booking: Booking,
    confirmObj: BookingReply | TransactionResult,
    bookedSubject = subjectOf(booking),
  ): void {
    Object.assign(booking, { confirmObj, paymentError: false, bookedSubject });
  }
}
