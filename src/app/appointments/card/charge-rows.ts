import type { Appointment } from '../../core/flows/appointment.types';
import type { PriceRow } from '../../visits/checkout/price-breakdown.component';
import { VISIT_LABELS, priceRows } from '../../visits/checkout/price-rows';
import type { VatDetails } from '../../visits/price/price.types';
import { isPaid } from '../../visits/appointments/payment-state';
import { insuranceState } from './card-model';

const LABELS = { ...VISIT_LABELS, total: 'APPTPREVIEW#CONFIRM#LABEL#PAYMENT_TO_BE_DONE' };

/** What an appointment costs and who pays. The total is left out where it isn't known. */
export function chargeRows(appointment: Appointment, vat?: VatDetails): PriceRow[] {
  const paid = isPaid(appointment);
  const charge = appointment.chargeDetails ?? {};
  const approval = insuranceState(appointment);
  const rows: PriceRow[] = [];

  // An empty record stands for a charge that the server refused to tell.
  if (Object.keys(charge).length) {
    const cash = !charge.billingGroupCode || charge.billingGroupCode === 'CASH';
    rows.push({
      label: 'APPTPREVIEW#CONFIRM#LABEL#PAYMENT_CAT',
      textKey: cash ? 'APPTPREVIEW#CONFIRM#LABEL#PAYMENT_MODE_CASH' : 'APPTPREVIEW#CONFIRM#LABEL#INSURANCE',
    });
  }
  if (charge.insuranceFinDtls?.length) {
    const text = charge.insuranceFinDtls[0].payerGroupDesc ?? '';
    rows.push({ label: 'APPTPREVIEW#CONFIRM#LABEL#INSURANCE_PROVIDER', text });
  }
  if (approval) {
    rows.push({ label: 'APPTPREVIEW#CONFIRM#LABEL#INSURANCE_STATUS', status: approval });
  }
  if (paid) {
    const amount = appointment.paymentDetail?.amount;
    rows.push({ label: 'APPTPREVIEW#CONFIRM#LABEL#PAYMENT_DONE', amount, total: true });
  } else if (charge.netPayable !== undefined) {
    const { isPromoApplied, isGeneralDiscountApplied, isCouponApplied, isPointsApplied } = charge;
    const hasDiscount = isPromoApplied || isGeneralDiscountApplied || isCouponApplied || isPointsApplied;
    const price = priceRows(LABELS, charge, vat);
    rows.push(...(hasDiscount ? price : price.slice(-1)));
  }
  return rows;
}
