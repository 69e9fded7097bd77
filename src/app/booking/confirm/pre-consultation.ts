import type { BookingSelections } from '../../core/flows/booking-flow.types';
import { consultationBlock } from '../../home-care/data/consultation-block';

/** What a consultation tells the server about the home-care order or the package that it prepares. */
export function generateAdditionalParams(selections: BookingSelections) {
  const { selectedService, selectedPayment, selectedLocation: place, additionalDetails } = selections;
  const forPackage = additionalDetails?.preConsultation && additionalDetails.preConsultFor === 'PACKAGE';
  return {
    ...(selectedService && {
      homeCareApptDtl: consultationBlock(selectedService, selectedPayment, {
        ...place,
        address: [place?.region, place?.address].filter(Boolean).join(' ').trim(),
      }),
    }),
    ...(forPackage && { packageApptDtl: packageBlock(additionalDetails.selectedPackage ?? {}) }),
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
