import { type HomeCareServiceGroup, type PaymentCategory, isCash } from './home-care.types';

export const HOME_VISIT = { name: 'Home care visit', value: 'HC' };
export const HOME_CARE = { name: 'Home Care', value: 'HOMCARE' };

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
  const billing = billingOf(payment);
  return {
    isHomecareApptYn: 'Y',
    apptType: HOME_VISIT,
    billingCategory: billing,
    billingGroup: billing,
    location: { lat, lng, address },
    serviceGroup: { name, value: code, groupCode: code, serviceLogo },
    serviceType: HOME_CARE,
    services: [],
    practId: clinicCode,
    practName: clinicDesc,
    resourceType,
    clinicLocation: clinicLocation || null,
    clinicCode,
    facilityId,
    ...(!isCash(payment) && { hcInsuranceFinDtls: payment, ishcInsurance: true }),
  };
}

export function billingOf(payment?: Partial<PaymentCategory>) {
  return { name: payment?.billingGrpName || null, value: payment?.billingGrpId || null };
}
