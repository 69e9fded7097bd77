import type { HomeCareOffering } from '../../visits/appointments/offering';

/** An ordered service as the server reads it when it works out a discount. */
export function discountFields(service: HomeCareOffering) {
  const { code, name, serviceTime, servicetimehm, serviceCost, hcInstructions, discountApplicable, chargeStr } =
    service;
  const details = {
    servicetime: serviceTime,
    servicetimehm,
    servicecost: serviceCost,
    originalcost: serviceCost,
    patientinstruction: hcInstructions,
    discountApplicable,
    chargeStr,
  };
  return { conceptCode: code, conceptName: name, details };
}
