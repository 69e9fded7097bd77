import { DestroyRef, Injectable, InjectionToken, inject } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { DeviceInfoService } from '../../core/device/device-info.service';
import type { BookingReply, TransactionResult } from '../../core/flows/booking-flow.types';
import { selectedFacilityId } from '../../core/flows/selections';
import { FixedAnswers } from '../../core/settings/fixed-answers';
import { FlowValues } from '../../core/settings/flow-values';
import { Toasts } from '../../core/ui/toasts';
import { Prompts } from '../../prompt/prompts';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { AppointmentListsService } from '../data/appointment-lists.service';
import { BookingApiService } from '../data/booking-api.service';
import { PaymentHandoffService } from '../data/payment-handoff.service';
import type { PaymentOutcome } from '../data/payment.types';
import { isSlotTaken } from '../data/slot-taken';
import { isRefused } from '../../core/http/failure';
import { FailureNotices } from '../../core/http/failure-notices';
import { BookingAnalytics } from './booking-analytics';
import {
  generateRegistrationParams,
  generateRescheduleParams,
  generateTransactionParams,
  isBooking,
  isVideo,
  subjectOf,
  subjectOfVisit,
  withoutToastFor,
  type Booking,
} from './booking-bodies';
import { BookingCharges } from './booking-charges';
import { BookingEnding } from './booking-ending';

export type BookingAction = 'PAY' | 'APPLEPAY' | 'PAYLATER' | 'BOOK' | 'RESCHEDULE';

const NO_SLOT_TOAST = withoutToastFor('VXEM130');

/** The subjects of new bookings whose end is unknown. They outlive their flow: the notice of a failure may lead home. */
const LOST_BOOKINGS = new InjectionToken('lost bookings', { factory: () => new Set<string>() });

/** Pays, books or moves, and never twice: what an earlier try left open is cleared up before the next one starts. */
@Injectable()
export class BookingPayment {
  private readonly charges = inject(BookingCharges);
  private readonly api = inject(BookingApiService);
  private readonly handoff = inject(PaymentHandoffService);
  private readonly lists = inject(AppointmentListsService);
  private readonly failures = inject(FailureNotices);
  private readonly ending = inject(BookingEnding);
  private readonly prompts = inject(Prompts);
  private readonly analytics = inject(BookingAnalytics);
  private readonly device = inject(DeviceInfoService);
  private readonly answers = inject(FixedAnswers);
  private readonly flowValues = inject(FlowValues);
  private readonly translate = inject(TranslatePipe);
  private readonly toasts = inject(Toasts);
  private readonly page = inject(DestroyRef);
  private readonly lost = inject(LOST_BOOKINGS);

  referralCode = '';
  /** Where the last try stands, when it ended without a notice of its own. */
  problem?: string;

  isBooked(booking: Booking): boolean {
    return booking.bookedSubject === subjectOf(booking);
  }

  /** Money may have been taken for this visit. */
  isUnread(booking: Booking): boolean {
    return this.handoff.isUnread(subjectOf(booking));
  }

  async initBookAppointment(booking: Booking, action: BookingAction): Promise<void> {
    this.problem = undefined;
    const needsTerms = isVideo(booking) && action !== 'BOOK' && action !== 'RESCHEDULE';
    if (needsTerms && (await this.prompts.open({ type: 'VCTC' })) !== 'AGREE') return;
    if (await this.endUnconfirmed(booking)) return;
    if (action === 'PAY' || action === 'APPLEPAY') return this.initTransaction(booking, action === 'APPLEPAY');
    if (action === 'RESCHEDULE') return this.rescheduleAppointment(booking);
    const earlier = await this.handoff.settle(subjectOf(booking));
    return earlier ? this.takeOutcome(booking, earlier) : this.bookAppointment(booking, action === 'BOOK');
  }

  /** Reads the outcome that couldn't be read, and starts nothing. */
  async checkPayment(booking: Booking): Promise<void> {
    this.problem = undefined;
    const outcome = await this.handoff.settle(subjectOf(booking));
    return outcome ? this.takeOutcome(booking, outcome) : this.paymentFailed(booking);
  }

  private async bookAppointment(booking: Booking, mayNeedApproval: boolean): Promise<void> {
    const body = this.registration(booking, 'N', mayNeedApproval && this.charges.needsApproval);
    const reply = await this.take(booking, this.api.confirmAppointment({ ...body, ...NO_SLOT_TOAST }));
    if (!reply) return;
    const option = Number(reply.amount) > 0 ? 'Pay Later' : 'Confirm Appt';
    this.analytics.track(booking, 'step_option_payment', { payment_option: option, value: 0 });
    this.analytics.track(booking, 'appointment_confirmation', { value: 0, booking_no: reply.apptRefNumber });
    this.markBooked(booking, reply);
    await this.ending.announce(booking, { ...body, ...reply });
  }

  private async rescheduleAppointment(booking: Booking): Promise<void> {
    const body = generateRescheduleParams(booking, this.charges.terms);
    // The time may have been taken, and the slot page must not offer it again.
    this.flowValues.setSlotRefresh(true);
    const reply = await this.take(booking, this.api.rescheduleAppointment({ ...body, ...NO_SLOT_TOAST }));
    if (!reply) return;
    this.flowValues.setSlotRefresh(false);
    this.markBooked(booking, reply);
    await this.ending.announce(booking, { ...body, ...reply });
  }

  /** The reply of a step that is done. Its other ends are told here. */
  private async take(booking: Booking, step: Observable<BookingReply>): Promise<BookingReply | undefined> {
    const tell = this.failures.unlessTold();
    try {
      return await firstValueFrom(step);
    } catch (failure) {
      if (isSlotTaken(failure)) await this.slotTaken(booking);
      else if (isRefused(failure)) tell('err_default_msg');
      else this.leaveUnconfirmed(booking);
      return undefined;
    }
  }

  private leaveUnconfirmed(booking: Booking): void {
    const { unconfirmed = [], ...choices } = booking;
    booking.unconfirmed = [...unconfirmed, choices];
    if (!booking.appoointmentId) this.lost.add(subjectOf(booking));
    this.tellUnconfirmed(booking);
  }

  private tellUnconfirmed(booking: Booking): void {
    this.tell(booking.appoointmentId ? 'FINDDOC#CONFIRM#ERROR#NOTMOVED' : 'FINDDOC#CONFIRM#ERROR#NOTBOOKED');
  }

  /** Perhaps only the answer to an earlier try was lost. True when that ends this try: it was made, or nobody knows. */
  private async endUnconfirmed(booking: Booking): Promise<boolean> {
    const tries = booking.unconfirmed?.filter(isBooking) ?? [];
    const lost = booking.appoointmentId ? [] : [...this.lost];
    if (!tries.length && !lost.length) return false;
    const appointments = await firstValueFrom(this.lists.look()).catch(() => undefined);
    if (!appointments) {
      this.tellUnconfirmed(booking);
      return true;
    }
    for (const tried of tries) {
      const made = appointments.find((appointment) => subjectOfVisit(appointment) === subjectOf(tried));
      if (!made) continue;
      Object.assign(booking, tried);
      this.markBooked(booking, { apptRefNumber: made.appointmentId });
      await this.ending.announce(booking, { ...this.registration(booking, 'N'), ...booking.confirmObj });
      return true;
    }
    if (!appointments.some((appointment) => lost.includes(subjectOfVisit(appointment)))) return false;
    // He may have begun anew only because he thinks that it failed; the next tap books.
    this.lost.clear();
    this.tell('FINDDOC#CONFIRM#ERROR#EARLIERBOOKED');
    return true;
  }

  /** It may be the patient's own earlier try that has taken it just now. */
  private async slotTaken(booking: Booking): Promise<void> {
    if (!(await this.endUnconfirmed(booking))) await this.ending.openTimeSlotUnavailable(booking);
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
    const outcome = await this.handoff.pay({
      subject,
      request: { ...generateTransactionParams(booking, value), ...NO_SLOT_TOAST },
      registration: this.registration(booking, 'Y'),
      context: {
        patientId: selectedPatient.uhid,
        appointmentType,
        facilityId: selectedFacilityId(booking),
        apptDate: `${selectedSlot.date} ${selectedSlot.time}`,
      },
      applePay,
      onApplePayAccepted: (orderId, paid) =>
        track('step_option_payment', { payment_option: means, value: paid, orderId }),
      onPaid: ({ result }) => {
        this.markBooked(booking, result, subject);
        const { amount, apptRefNumber } = result.response ?? {};
        track('appointment_confirmation', { payment_option: means, value: amount, booking_no: apptRefNumber });
      },
    });
    if (outcome.status === 'failed' && outcome.reason === 'sheet closed') {
      track('payment_failed', { payment_option: means, value });
    }
    await this.takeOutcome(booking, outcome);
  }

  private async takeOutcome(booking: Booking, outcome: PaymentOutcome): Promise<void> {
    if (outcome.status === 'unknown') return;
    if (outcome.status === 'paid') {
      const { result } = outcome;
      // It stems from an earlier flow. The time was free again, so that visit may have been moved or cancelled since.
      if (!this.isBooked(booking)) return this.tell('PAYMENT#TOAST#MSG#EARLIER_PAID');
      if (result.requestType !== 'APPTBK') return;
      return this.ending.announce(booking, { ...this.registration(booking, 'N'), ...result.response });
    }
    if (outcome.reason === 'declined') return this.paymentFailed(booking);
    if (outcome.reason === 'apple pay refused') this.problem = outcome.error;
    if (outcome.reason !== 'not started') return;
    if (isSlotTaken(outcome.failure)) return this.slotTaken(booking);
    if (outcome.failure.end === 'unknown') booking.unstartedSubject = subjectOf(booking);
    this.tell('FINDDOC#CONFIRM#ERROR#NOTSTARTED');
  }

  private async paymentFailed(booking: Booking): Promise<void> {
    booking.paymentError = true;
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
    subject = subjectOf(booking),
  ): void {
    Object.assign(booking, { confirmObj, paymentError: false, bookedSubject: subject, unconfirmed: undefined });
    if (!booking.appoointmentId) this.lost.clear();
  }

  private tell(label: string): void {
    this.problem = this.translate.transform(label);
    // The back button works while a request is under way.
    if (this.page.destroyed) void this.toasts.presentDangerToast(this.problem);
  }
}
