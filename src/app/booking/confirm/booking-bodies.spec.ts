import type { ChargeDetails } from '../../core/flows/booking-flow.types';
import { sampleBooking } from '../../../testing/checkout';
import { bookingCharge } from '../../visits/price/charge-details';
import {
  generateChargeRequest,
  generateRegistrationParams,
  generateRescheduleParams,
  type BookingTerms,
} from './booking-bodies';
import { generateAdditionalParams } from './pre-consultation';

const extras = { appversion: '1.0' };
const coupon = { couponSequenceNo: 'C1', cashDiscount: 30 };

describe('the record of a booking', () => {
  const discounted = (yetToPay: boolean): ChargeDetails => ({
    ...bookingCharge({}),
    yetToPay,
    isPromoApplied: true,
    appliedpromocodedtls: ['promo'],
    isCouponApplied: true,
    appliedcouponcodedtls: [coupon],
    appliedPoints: { amount: 0 },
  });

  it.each([
    ['keeps discounts back while an amount is left', true, 'N', 'N'],
    ['spends them when nothing is left to pay', false, 'N', 'Y'],
    ['spends them with a payment', true, 'Y', 'Y'],
  ] as const)('%s', (_name, yetToPay, flag, mark) => {
    const body = generateRegistrationParams(sampleBooking(), { chargeDetails: discounted(yetToPay) }, extras, flag);
    expect(body).toMatchObject({ isPromoCodeAppliedYn: mark, isCouponAppliedYn: mark, isPointsAppliedYn: 'N' });
    expect([body.appliedPromoCodes, body.coupons]).toEqual(
      mark === 'Y' ? [['promo'], [coupon]] : [undefined, undefined],
    );
    expect(body).not.toHaveProperty('appliedPoints');
  });

  it('has no key for what does not apply', () => {
    const more = { ...extras, referralCode: '', insuranceApprovalReq: false, deviceInfo: { model: 'M' } };
    expect(generateRegistrationParams(sampleBooking(), { billingGroup: 'CASH' }, more)).toStrictEqual({
      resourceId: 'Omar',
      uhid: 'U1',
      facilityId: '10',
      clinicCode: 'CL1',
      date: '2031-04-14',
      time: '10:30',
      slotId: 'S1',
      forceBookingSlotYN: 'N',
      visitType: 'HOSPITAL',
      patientPersonId: 'P1',
      personName: 'Nora',
      patientName: 'Nora',
      dob: '1990-01-08',
      gender: 'F',
      practitionerName: 'Dr Omar',
      specialityName: 'Cardiologist',
      isPromoCodeAppliedYn: 'N',
      isCouponAppliedYn: 'N',
      isPointsAppliedYn: 'N',
      billingGroup: 'CASH',
      source: 'ZIVID',
      deviceInfo: { model: 'M' },
      appversion: '1.0',
    });
  });

  it('carries what the charge reply settled', () => {
    const terms: BookingTerms = {
      patientInsurance: { payerGroupCode: 'RIMAL' },
      freeFollowUpYn: 'Y',
      visitTypeCode: 'FU',
      validationDetails: { canPayWithCash: true },
    };
    const more = { ...extras, referralCode: '77', insuranceApprovalReq: true };
    expect(generateRegistrationParams(sampleBooking(), terms, more)).toMatchObject({
      insuranceFinDtls: { payerGroupCode: 'RIMAL' },
      isInsurance: true,
      freeFollowUpYn: 'Y',
      visitTypeCode: 'FU',
      policyValidationDetails: { canPayWithCash: true },
      referralCode: '77',
      insuranceApprovalReq: 'Y',
    });
  });

  it('names the appointment that is moved, in the change and in its charge request', () => {
    const moved = sampleBooking({ appoointmentId: 'A7' });
    moved.selectedSlot.type = 'F';
    expect(generateRescheduleParams(moved, {})).toMatchObject({ appointmentNumber: 'A7', forceBookingSlotYN: 'Y' });
    expect(generateChargeRequest(moved, false, {})).toMatchObject({ apptRefNo: 'A7', isReschedule: true });
    expect(generateChargeRequest(sampleBooking(), false, {})).not.toHaveProperty('isReschedule');
  });
});

describe('a consultation that prepares something else', () => {
  it.each([
    ['RIMAL', true],
    ['CASH', undefined],
  ])('tells of a home-care order paid by %s', (billingGrpId, insured) => {
    const selectedPayment = { billingGrpId };
    const { homeCareApptDtl } = generateAdditionalParams({
      selectedService: { directiveCode: 'LAB' },
      selectedPayment,
      selectedLocation: { region: 'Olaya', address: '' },
    });
    expect(homeCareApptDtl?.location).toEqual({ lat: '', lng: '', address: 'Olaya' });
    expect(homeCareApptDtl?.ishcInsurance).toBe(insured);
    expect(homeCareApptDtl?.hcInsuranceFinDtls).toBe(insured && selectedPayment);
  });

  it('tells of a package only when it is consulted for', () => {
    const selectedPackage = { code: 'K1', _directiveRef: { code: 'D' } };
    const block = (preConsultation: boolean) =>
      generateAdditionalParams({ additionalDetails: { preConsultation, preConsultFor: 'PACKAGE', selectedPackage } });
    expect(block(true).packageApptDtl?.serviceGroup).toMatchObject({ conceptCode: 'K1', directiveCode: 'D' });
    expect(block(false)).toStrictEqual({});
  });
});
