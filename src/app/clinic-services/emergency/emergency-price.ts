import { Injectable, inject } from '@angular/core';

import { bookingCharge } from '../../visits/price/charge-details';
import type { ChargeReply } from '../../core/flows/charge.types';
import type { Loadable } from '../../shared/widgets/load-state/load';
import { PreviewPrice } from '../additional/preview-price';
import { ServiceCharges } from '../additional/service-charges';
import type { EmergencyVisit } from './emergency.types';

/** What the patient pays for an emergency visit. He comes to the checkout only when that is known. */
@Injectable()
export class EmergencyPrice extends PreviewPrice {
  private readonly services = inject(ServiceCharges);

  readonly quote: Loadable = { state: () => 'content', load: () => undefined };

  take({ selectedPatient, selectedFacility }: EmergencyVisit, reply: ChargeReply): void {
    const { discount, disableCoupon, disablePoints, parsedCharge } = reply;
    const offersPromo = this.allows('ENABLEPROMO', 'ENABLEPROMOONERVISIT') || this.services.isEnablePromo;
    const offersPoints = this.allows('ENABLEPOINTS', 'ENABLEPOINTSONERVISIT') || this.services.isEnablePoints;
    this.begin({
      charge: bookingCharge(reply),
      vat: parsedCharge,
      allowed: {
        isEnablePromo: discount?.promoDiscountApplicable === 'Y' && offersPromo,
        isEnablePoints: discount?.pointsDiscountApplicable === 'Y' && !disablePoints && offersPoints,
        isEnableCoupon: !disableCoupon && this.allows('ENABLECOUPON', 'ENABLECOUPONSONERVISIT'),
      },
      patient: selectedPatient,
      facilityId: selectedFacility.facilityId,
    });
  }
}
