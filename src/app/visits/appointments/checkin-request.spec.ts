import type { Appointment } from '../../core/flows/booking-flow.types';
import { checkinForm, paymentForm } from './checkin-request';

const COUPON = { couponSequenceNo: 'C1', cashDiscount: 30 };
const NAMES = { practitionerName: 'Dr Omar', specialityName: 'Cardiology' };
const LISTS = {
  appliedpromocodedtls: ['NOW'],
  promoDiscount: 10,
  appliedcouponcodedtls: [COUPON],
  appliedPoints: { amount: 5 },
};
const APPLIED = { ...LISTS, isPromoApplied: true, isCouponApplied: true, isPointsApplied: true };
const AT_BOOKING = { promoCodeAppliedYn: 'Y', promoDetails: ['THEN'], promoDiscountedAmt: 20 };

const sent = (form: object) => JSON.parse(JSON.stringify(form)) as object;
const common = { apptRefNumber: 'A1', ...NAMES };

it.each<[string, Partial<Appointment>, object]>([
  ['discounts that were taken back', { discount: 3, chargeDetails: LISTS }, { isPromoCodeAppliedYn: 'N', discount: 3 }],
  [
    'applied discounts',
    { discount: 3, chargeDetails: APPLIED },
    {
      isPromoCodeAppliedYn: 'Y',
      discountType: 'A',
      appliedPromoCodes: ['NOW'],
      discount: 10,
      coupons: [COUPON],
      holdCoupon: true,
      appliedPoints: { amount: 5 },
      holdPoints: true,
    },
  ],
  [
    'a promo of the booking, which wins',
    { ...AT_BOOKING, chargeDetails: { ...LISTS, isPromoApplied: true } },
    { isPromoCodeAppliedYn: 'Y', discountType: 'A', appliedPromoCodes: ['THEN'], discount: 20 },
  ],
  [
    'an insured free follow-up',
    { chargeDetails: { freeFollowUpYn: 'Y', billingGroupCode: 'G1', insuranceFinDtls: [{ policyno: '7' }] } },
    {
      isPromoCodeAppliedYn: 'N',
      freeFollowUpYn: 'Y',
      billingGroupCode: 'G1',
      insuranceFinDtls: [{ policyno: '7' }],
      isInsurancePatient: true,
    },
  ],
])('checks in with %s', (_, fields, expected) => {
  expect(sent(checkinForm({ appointmentId: 'A1', ...fields }, NAMES))).toEqual({ ...common, ...expected });
});

it('sends a discount with a payment only while it is applied', () => {
  expect(
    paymentForm({ appointmentId: 'A1', chargeDetails: { ...LISTS, isCouponApplied: true } }, NAMES, '5.00'),
  ).toMatchObject({
    isPromoCodeAppliedYn: 'N',
    appliedPromoCodes: null,
    isCouponAppliedYn: 'Y',
    coupons: [COUPON],
    isPointsAppliedYn: 'N',
    appliedPoints: null,
    billingGroupCode: null,
  });
});
