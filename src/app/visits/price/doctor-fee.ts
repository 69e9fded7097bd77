import { Pipe, PipeTransform } from '@angular/core';
import type { Practitioner } from '../../core/master/master.types';

type Amount = number | string;

interface ChargeControls {
  locationCharges?: { charges?: Amount; discountCharge?: Amount }[];
  charge?: Amount;
  discountCharge?: Amount;
  videoConsultCharge?: Amount;
  videoConsultDiscountCharge?: Amount;
}

type Charged = Pick<Practitioner, 'schedulerControls'> | null | undefined;

/** A practitioner's charge or discounted charge; false when a video consultation has none. */
@Pipe({ name: 'apptCharge' })
export class ApptChargePipe implements PipeTransform {
  transform(
    practitioner: Charged,
    appointmentType: string | null | undefined,
    kind: 'CHARGE' | 'DISCOUNTCHARGE' | (string & {}),
  ): Amount | false | undefined {
    const controls = practitioner?.schedulerControls as ChargeControls | undefined;
    if (!controls || (kind !== 'CHARGE' && kind !== 'DISCOUNTCHARGE')) return undefined;
    const discounted = kind === 'DISCOUNTCHARGE';
    if (appointmentType === 'VIDEO') {
      return (discounted ? controls.videoConsultDiscountCharge : controls.videoConsultCharge) ?? false;
    }
    const location = controls.locationCharges?.[0];
    if (location) return discounted ? location.discountCharge : location.charges;
    return discounted ? controls.discountCharge : controls.charge;
  }
}

const charges = new ApptChargePipe();

/** What a visit costs, where one amount is shown. */
export function visitFee(practitioner: Charged, appointmentType: string | null | undefined): Amount | undefined {
  const reduced = charges.transform(practitioner, appointmentType, 'DISCOUNTCHARGE');
  const fee = Number(reduced) ? reduced : charges.transform(practitioner, appointmentType, 'CHARGE');
  return fee === false ? undefined : fee;
}
