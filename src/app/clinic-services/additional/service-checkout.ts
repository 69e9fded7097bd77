import { Injectable, inject } from '@angular/core';

import type { Order, OrderEnd } from '../../visits/checkout/checkout-run';
import { NewVisit } from '../../visits/checkout/new-visit';
import { generateTransactionParams } from '../../visits/payment/transaction-params';
import { SlotUnavailableModal } from '../../visits/checkout/slot-unavailable.modal';
import { openServiceResult } from '../../consultations/result/service-confirmation.modal';
import { DeviceInfoService } from '../../core/device/device-info.service';
import type { BookingReply } from '../../core/flows/booking-flow.types';
import { FixedAnswers } from '../../core/settings/fixed-answers';
import { Sheets } from '../../core/ui/sheets';
import { AddServiceSteps } from './add-service-steps';
import { type PreviewAction, PreviewCheckout } from './preview-checkout';
import { generateRegistrationParams } from './service-bodies';
import { ServiceCharges } from './service-charges';
import type { ServiceOrder } from './service-order';
import { ServiceTimes } from './service-times';

/** Books services with their payment, also when nothing is left to pay. */
@Injectable()
export class ServiceCheckout extends PreviewCheckout<ServiceOrder> {
  private readonly charges = inject(ServiceCharges);
  private readonly times = inject(ServiceTimes);
  private readonly steps = inject(AddServiceSteps);
  private readonly device = inject(DeviceInfoService);
  private readonly answers = inject(FixedAnswers);
  private readonly newVisit = inject(NewVisit);
  private readonly sheets = inject(Sheets);

  readonly doneText = 'HEALTHPKG#SUCCESS#HEADER#SUCCESS_MSG';
  referralCode = '';
  /** The last card was refused: the way back then leads home. */
  paymentError = false;

  protected orderOf(order: ServiceOrder): Order {
    const { selectedPatient, selectedFacility, cartItems, selectedSlot } = order;
    const { facilityId } = selectedFacility;
    const startsAt = `${selectedSlot?.date} ${selectedSlot?.startTime}`;
    const codes = cartItems.map(({ code }) => code).sort();
    const choices = { cartItems, selectedSlot };
    return {
      subject: ['CLINICSERVICE', selectedPatient.uhid, facilityId, ...codes].join(' '),
      flow: order,
      isMade: (listed) =>
        listed.uhid === selectedPatient.uhid &&
        listed.facilityId === facilityId &&
        listed.appointmentDateTime === startsAt,
      adopt: () => Object.assign(order, choices),
    };
  }

  protected start(order: ServiceOrder, action: PreviewAction): Promise<OrderEnd> {
    const { selectedPatient, selectedSlot } = order;
    const { chargeDetails, selectedServices } = this.charges;
    const checkout = this.orderOf(order);
    this.paymentError = false;
    return this.run.pay(checkout, {
      request: generateTransactionParams(selectedPatient, chargeDetails?.netPayable ?? 0, 'SRVREQ'),
      registration: generateRegistrationParams(order, selectedServices, chargeDetails, {
        deviceInfo: this.device.getDeviceInfo(),
        appversion: this.answers.getAppVersionNo(),
        referralCode: this.referralCode,
      }),
      context: { patientId: selectedPatient.uhid },
      applePay: action === 'APPLEPAY',
      isClosed: () => !this.page.isInFront(),
      // It may be learnt when another time has been chosen.
      onPaid: () => {
        if (this.orderOf(order).subject === checkout.subject) order.selectedSlot = selectedSlot;
      },
    });
  }

  protected async take(order: ServiceOrder, end: OrderEnd): Promise<void> {
    if (end.end === 'open') return this.tell(end.problem);
    if (end.end === 'done') return this.openReview(order, end.reply);
    if (end.end === 'declined') return this.openReview(order);
    if (end.end !== 'taken') return;
    const word = await this.sheets.open(SlotUnavailableModal, { mayBeOwnHold: end.mayBeOwnHold });
    if (word !== 'CHNG') return;
    this.times.refresh();
    this.steps.show('SRVSLOTSELECT');
  }

  /** Without a reply, nothing was paid. */
  private async openReview(order: ServiceOrder, reply?: Partial<BookingReply>): Promise<void> {
    this.paymentError = !reply;
    const word = await openServiceResult(this.sheets, {
      paymentError: this.paymentError,
      selectedPackage: order.selectedDirective,
      chosenFacility: order.selectedFacility,
      selectedDate: order.selectedSlot?.date,
      selectedPatient: order.selectedPatient,
      selectedSlot: order.selectedSlot,
    });
    if (word === 'RETRY') return this.attempt(order, 'PAY');
    if (word === 'DETAILS' && reply) return this.openAppointment(order, reply);
    if (word) await this.navigation.navigateRoot('/app');
  }

  private async openAppointment({ selectedPatient }: ServiceOrder, reply: Partial<BookingReply>): Promise<void> {
    const address = await this.newVisit.select(reply.apptRefNumber, { patientDetails: selectedPatient });
    await this.navigation.navigateRoot(address ?? '/appointment-list', {
      animated: true,
      animationDirection: 'forward',
    });
  }
}
