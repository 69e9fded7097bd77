import { practitioner } from '../../../testing/master-data';
import { generateErRegistrationParams } from './emergency-bodies';
import type { EmergencyVisit } from './emergency.types';

const POLICY = { payerGroupCode: 'RML', policyno: '77' };
const VISIT: EmergencyVisit = {
  selectedFacility: { facilityId: '10' },
  selectedPract: { ...practitioner('Sara', 'EMRS'), _availObject: { practId: 'Sara', clinicCode: 'ER1' } },
  selectedPatient: { uhid: 'U1', personid: 'P1', personname: 'Nora' },
  earlierVisits: 0,
  isCash: false,
  billingGroupCode: 'RML',
  patientInsurance: POLICY,
};
const SENDER = { personId: 'P9', localeCode: 'en', practitionerName: 'Dr Sara', specialityName: 'Emergency' };
const COUPON = { isCouponApplied: true, appliedcouponcodedtls: [{ couponSequenceNo: 'C1', cashDiscount: 30 }] };

it('spends a coupon that leaves nothing to pay, without a payment', () => {
  const charge = { netPayable: 0, yetToPay: false, ...COUPON };
  expect(generateErRegistrationParams(VISIT, charge, SENDER, 'N')).toEqual({
    visitTypeCode: 'EMERGENCY',
    personId: 'P9',
    patientPersonId: 'P1',
    patientId: 'U1',
    facilityId: '10',
    apptRefNumber: null,
    transactionNo: null,
    gatewayRefNo: null,
    clinicCode: 'ER1',
    localeCode: 'en',
    patientName: 'Nora',
    practitionerId: 'Sara',
    practitionerName: 'Dr Sara',
    specialityName: 'Emergency',
    discount: 0,
    isPromoCodeAppliedYn: 'N',
    appliedPromoCodes: null,
    isCouponAppliedYn: 'Y',
    coupons: COUPON.appliedcouponcodedtls,
    holdCoupon: true,
    isPointsAppliedYn: 'N',
    appliedPoints: null,
    billingGroupCode: 'RML',
    insuranceFinDtls: POLICY,
    isInsurancePatient: true,
    paymentamount: 0,
    insPatientButProceedAsCash: false,
  });
});
