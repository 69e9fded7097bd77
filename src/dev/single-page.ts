import { inject } from '@angular/core';
import type { Routes } from '@angular/router';
import { delay, of } from 'rxjs';

import { AppointmentChargesService } from '../app/visits/appointments/appointment-charges.service';
import { AvailabilityApiService } from '../app/visits/times/availability-api.service';
import { BookingApiService } from '../app/visits/appointments/booking-api.service';
import { BookingFlowService } from '../app/visits/appointments/booking-flow.service';
import { DiscoveryApiService } from '../app/discovery/data/discovery-api.service';
import { PaymentHandoffService } from '../app/visits/payment/payment-handoff.service';
import type { PaymentOutcome } from '../app/visits/payment/payment.types';
import { PolicyApiService } from '../app/visits/price/policy-api.service';
import { BookAppointmentPage } from '../app/booking/single-page/book-appointment.page';
import { MasterDataState } from '../app/core/master/master-data.state';
import { SessionStore } from '../app/core/session/session.store';
import { useDemoData } from './demo-data';
import { AVAILABILITY, DISCOVERY } from './pickers.page';

const BOOKED = { apptRefNumber: 'A1' };
const TIMES = ['09:00', '10:30', '13:00', '16:30'];
const soon = <Answer>(answer: Answer) => of(answer).pipe(delay(500));

/** The server's part, on the services themselves, since sheets read them too. The first card is declined. */
function useFixedAnswers(): void {
  Object.assign(inject(DiscoveryApiService), DISCOVERY);
  Object.assign(inject(PolicyApiService), { getRestrictionForPatients: () => soon([]) });
  Object.assign(inject(AvailabilityApiService), {
    ...AVAILABILITY,
    getSlotsForPractitioner: ({ dates }) => {
      const slots = Object.fromEntries(dates.map((date, day) => [date, { CL1: day % 3 ? TIMES.join() : '' }]));
      return soon({ slots, forceBookingSlots: {} });
    },
  } satisfies Partial<AvailabilityApiService>);
  Object.assign(inject(AppointmentChargesService), {
    getConsultationCharge: () => soon([{ consultationFee: 180, patientPayableAmount: 200, totalAmount: 200 }]),
    getConsultationDiscount: () => soon([{ criteriaId: 'DISCOUNT-PERCENTAGE', criteriaValue: 10 }]),
  });
  Object.assign(inject(BookingApiService), { confirmAppointment: () => soon(BOOKED) });
  let payments = 0;
  Object.assign(inject(PaymentHandoffService), {
    settle: () => Promise.resolve(undefined),
    pay: ({ request }) => {
      const result = { status: payments ? 'S' : 'F', requestType: 'APPTBK', response: BOOKED };
      const outcome: PaymentOutcome = payments
        ? { status: 'paid', result, request, applePay: false }
        : { status: 'failed', reason: 'declined', result };
      payments++;
      return Promise.resolve(outcome);
    },
  } satisfies Partial<PaymentHandoffService>);
}

function prepare(): boolean {
  useDemoData();
  const [clinic] = inject(MasterDataState).facilityServices;
  clinic.practitioners?.forEach((doctor, index) => {
    Object.assign(doctor.schedulerControls ?? {}, { payableOnline: 'true', optionalPay: 'Y' });
    if (index % 3 === 0) doctor['lastVisitDate'] = `2026-0${index + 1}-10`;
  });
  const nora = {
    uhid: 'V-100',
    personid: 'P1',
    personname: 'Nora Al-Harbi',
    facilityid: '10',
    relationshiptype: 'SEL',
  };
  inject(SessionStore).setUserData(
    { personId: 'P1', linkedPatients: [nora] },
    { mobile: '500000001', countryCode: '966' },
    false,
  );
  inject(BookingFlowService).setFlowResources([clinic], 'HOSPITAL');
  useFixedAnswers();
  return true;
}

/** A whole booking with a clinic of eight doctors. */
export const singlePageRoutes: Routes = [{ path: '', canActivate: [prepare], component: BookAppointmentPage }];
