import type { Appointment } from '../../core/flows/appointment.types';
import type { ChargeDetails } from '../../core/flows/charge.types';
import type { PriceRow } from '../../visits/checkout/price-breakdown.component';
import type { VatDetails } from '../../visits/price/price.types';
import { isPaid } from '../../visits/appointments/payment-state';
import { insuranceState } from './card-model';

/** What an appointment costs and who pays. The total is left out where it isn't known. `vat` comes with a discount. */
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
    const amount = charge.netPayable;
    rows.push(...discountRows(charge, vat), {
      label: 'APPTPREVIEW#CONFIRM#LABEL#PAYMENT_TO_BE_DONE',
      amount,
      total: true,
    });
  }
  return rows;
}

function discountRows(charge: Partial<ChargeDetails>, vat?: VatDetails): PriceRow[] {
  const discounts = [
    {
      applied: charge.isPromoApplied || charge.isGeneralDiscountApplied,
      label: 'FINDDOC#CONFIRM#LABEL#PROMODISCOUNT',
      amount: charge.promoDiscount,
    },
    { applied: charge.isCouponApplied, label: 'FINDDOC#CONFIRM#LABEL#COUPONDISCOUNT', amount: charge.couponDiscount },
    { applied: charge.isPointsApplied, label: 'FINDDOC#CONFIRM#LABEL#POINTSDISCOUNT', amount: charge.pointsDiscount },
  ]
    .filter(({ applied }) => applied)
    .map(({ label, amount }): PriceRow => ({ label, amount, minus: true, tone: 'danger' }));
  if (!discounts.length) return [];
  return [
    { label: 'FINDDOC#CONFIRM#LABEL#TOTALFEE', amount: vat?.baseServiceAmount ?? charge.discountedPayable },
    ...discounts,
    ...(vat ? [{ label: 'FINDDOC#CONFIRM#LABEL#VATAMT', amount: vat.vatDisplayAmount, tone: 'danger' as const }] : []),
  ];
}
