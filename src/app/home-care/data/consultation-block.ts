import type { HomeCareServiceGroup, PaymentCategory } from './home-care.types';

interface VisitPlace {
  lat?: number | string;
  lng?: number | string;
  address: string;
}

/** The order that a doctor, or the insurer, is asked about before it can be placed. It has no services yet. */
export function consultationBlock(
  service: HomeCareServiceGroup,
  payment: Partial<PaymentCategory> | undefined,
  { lat = '', lng = '', address }: VisitPlace,
) {
  const { directiveCode: code = '', service: name = '', serviceLogo = '' } = service;
  const { clinicCode, clinicDesc, resourceType, clinicLocation, facilityId } = service;
  const billing = { name: payment?.billingGrpName || null, value: payment?.billingGrpId || null };
  return {
    isHomecareApptYn: 'Y',
    apptType: { name: 'Home care visit', value: 'HC' },
    billingCategory: billing,
    billingGroup: billing,
    location: { lat, lng, address },
    serviceGroup: { name, value: code, groupCode: code, serviceLogo },
    serviceType: { name: 'Home Care', value: 'HOMCARE' },
    services: [],
    practId: clinicCode,
    practName: clinicDesc,
    resourceType,
    clinicLocation: clinicLocation || null,
    clinicCode,
    facilityId,
    ...(payment && payment.billingGrpId !== 'CASH' && { hcInsuranceFinDtls: payment, ishcInsurance: true }),
  };
}
