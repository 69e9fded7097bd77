/** Asks what services cost without an insurance. `codes` are joined by ",". */
export function servicesQuoteRequest(patientId?: string, facilityId?: string, codes?: string) {
  return {
    patientId,
    facilityId,
    patientClass: 'OP',
    orderCatalogCode: codes,
    locale: 'en',
    billingGroupId: null,
    insuranceFinDtls: null,
  };
}
