import type { BookingSelections } from '../../core/flows/booking-flow.types';

/** What a consultation tells the server about the home-care order or the package that it prepares. */
export function generateAdditionalParams(selections: BookingSelections) {
  const { selectedService, additionalDetails } = selections;
  const forPackage = additionalDetails?.preConsultation && additionalDetails.preConsultFor === 'PACKAGE';
  return {
    ...(selectedService && { homeCareApptDtl: homeCareBlock(selectedService, selections) }),
    ...(forPackage && { packageApptDtl: packageBlock(additionalDetails.selectedPackage ?? {}) }),
  };
}

function homeCareBlock(
  service: Record<string, unknown>,
  { selectedPayment: payment, selectedLocation: place }: BookingSelections,
) {
  const billing = { name: payment?.billingGrpName, value: payment?.billingGrpId };
  const groupCode = service['directiveCode'] ?? '';
  return {
    isHomecareApptYn: 'Y',
    apptType: { name: 'Home care visit', value: 'HC' },
    billingCategory: billing,
    billingGroup: billing,
    location: {
      lat: place?.lat ?? '',
      lng: place?.lng ?? '',
      address: [place?.region, place?.address].filter(Boolean).join(' ').trim(),
    },
    serviceGroup: {
      name: service['service'] ?? '',
      value: groupCode,
      groupCode,
      serviceLogo: service['serviceLogo'] ?? '',
    },
    serviceType: { name: 'Home Care', value: 'HOMCARE' },
    services: [],
    practId: service['clinicCode'],
    clinicCode: service['clinicCode'],
    practName: service['clinicDesc'],
    resourceType: service['resourceType'],
    clinicLocation: service['clinicLocation'],
    facilityId: service['facilityId'],
    ...(payment && payment.billingGrpId !== 'CASH' && { hcInsuranceFinDtls: payment, ishcInsurance: true }),
  };
}

function packageBlock(chosen: Record<string, unknown>) {
  const directive = chosen['_directiveRef'] as { code?: string; name?: unknown; directiveGroup?: string } | undefined;
  return {
    serviceGroup: {
      conceptName: chosen['name'] ?? '',
      conceptCode: chosen['code'],
      packageDtls: chosen['packageDtls'] ?? {},
      directiveCode: directive?.code,
      directiveName: directive?.name,
      directiveGroup: directive?.directiveGroup,
    },
    serviceType: { name: 'Package', value: 'PACKAGE' },
    apptType: { name: 'Package Visit', value: 'PACKAGE' },
  };
}
