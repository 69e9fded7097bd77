import { Injectable, inject } from '@angular/core';
import { type Observable, tap } from 'rxjs';

import { servicesCharge, sumOfCharges } from '../../visits/price/charge-details';
import type { ServiceChargeQuote } from '../../core/flows/charge.types';
import { Failure } from '../../core/http/failure';
import { ExpressClinicsService } from '../../core/requests/express-clinics.service';
import type { HomeCareOffering } from '../../visits/appointments/offering';
import { Load } from '../../shared/widgets/load-state/load';
import { PreviewPrice } from './preview-price';
import { chargeRequest } from './service-bodies';
import { type ServiceOrder, priceCart } from './service-order';

/** What the cart costs this patient at that clinic. */
@Injectable()
export class ServiceCharges extends PreviewPrice {
  private readonly clinics = inject(ExpressClinicsService);

  readonly quote = new Load(() => this.getAdditionalServiceCharges());
  /** The cart as the server priced it. */
  selectedServices: HomeCareOffering[] = [];
  private order?: ServiceOrder;
  // Once a quote refuses coupons, no other order of this page is offered them.
  private refusesCoupons = false;
  private refusesPoints = false;

  get isEnablePromo(): boolean {
    return this.allows('ENABLEPROMO', 'ENABLEPROMOONSERVICEAPPT');
  }

  get isEnablePoints(): boolean {
    return !this.refusesPoints && this.allows('ENABLEPOINTS', 'ENABLEPOINTSONSERVICEAPPT');
  }

  load(order: ServiceOrder): void {
    this.clear();
    this.order = order;
    this.quote.load();
  }

  override clear(): void {
    super.clear();
    this.quote.clear();
    this.selectedServices = [];
  }

  private getAdditionalServiceCharges(): Observable<ServiceChargeQuote> {
    const order = this.order!;
    return this.clinics
      .getExpressClinicpayCharge<ServiceChargeQuote>({ ...chargeRequest(order), isBackgroundProcess: true })
      .pipe(tap((quote) => this.mapServiceResponse(order, quote)));
  }

  private mapServiceResponse(order: ServiceOrder, quote: ServiceChargeQuote): void {
    const price = priceCart(order.cartItems, quote);
    // A missing price must not pass for a price of 0.
    if (!price) throw new Failure();
    this.refusesCoupons ||= !!quote.disableCoupon;
    this.refusesPoints ||= !!quote.disablePoints;
    this.selectedServices = price.services;
    this.begin({
      charge: servicesCharge(price.payable, price),
      vat: sumOfCharges(quote.parsedCharges) ?? quote.parsedCharge,
      allowed: {
        isEnablePromo: this.isEnablePromo,
        isEnablePoints: this.isEnablePoints,
        isEnableCoupon: !this.refusesCoupons && this.allows('ENABLECOUPON', 'ENABLECOUPONSONSERVICEAPPT'),
      },
      patient: order.selectedPatient,
      facilityId: order.selectedFacility.facilityId,
      selectedServices: price.services,
    });
  }
}
