import { Injectable, inject } from '@angular/core';
import { forkJoin, map } from 'rxjs';

import type { Priced } from '../../visits/checkout/checkout-discounts';
import { CheckoutPrice } from '../../visits/checkout/checkout-price';
import type { Purchase } from '../../visits/checkout/checkout-price.component';
import type { PriceRow } from '../../visits/checkout/price-breakdown.component';
import { type PriceLabels, priceRows } from '../../visits/checkout/price-rows';
import { amountOf, servicesCharge, sumOfCharges, SERVICES_RULES } from '../../visits/price/charge-details';
import type { VatDetails } from '../../visits/price/price.types';
import type { ChargeDetails, ServiceChargeQuote } from '../../core/flows/charge.types';
import { Failure } from '../../core/http/failure';
import { ExpressClinicsService } from '../../core/requests/express-clinics.service';
import { Load } from '../../shared/widgets/load-state/load';
import { chargeQuote, generateAddlChargeParams, type HomeCareAddlCharge } from '../data/home-care-bodies';
import { HomeCareService, type ExtraCharge } from '../data/home-care.service';
import { isCash, type HomeCareResources } from '../data/home-care.types';
import { takeQuote } from './service-quote';

const NO_CHARGE: HomeCareAddlCharge = { name: '', value: 0 };
const LABELS: PriceLabels = {
  fee: 'HOMECARE_SERV_SUMMARY#LABEL#SERV_CHG',
  promo: 'APPT#MOBILE#TITLE#EXPRESS#SERVICE#PROMO#DISCOUNT',
  points: 'APPT#MOBILE#TITLE#EXPRESS#SERVICE#POINTS#DISCOUNT',
  vat: 'APPT#MOBILE#TITLE#EXPRESS#SERVICE#VATAMT',
  coupon: 'APPT#MOBILE#TITLE#EXPRESS#SERVICE#COUPON#DISCOUNT',
  total: 'HOMECARE_SERV_SUMMARY#LABEL#TOTAL_CHG',
};
/** The price's own outline shows that it is on its way. */
const IN_PAGE = { isBackgroundProcess: true };

/** What an order at home costs. Lives as long as its page. */
@Injectable()
export class SummaryCharges extends CheckoutPrice {
  private readonly clinics = inject(ExpressClinicsService);
  private readonly homeCare = inject(HomeCareService);

  readonly quote = new Load(() => this.getPatientPayable());
  terms: Priced = {};
  homeCareAddlCharge = NO_CHARGE;
  purchase?: Purchase;

  private flow: Partial<HomeCareResources> = {};
  /** The order that the price is for. */
  private pricedFor?: string;

  constructor() {
    super(SERVICES_RULES);
  }

  /** The server's own name of the way to the patient's home, if it has one. */
  get visitLabel(): string {
    return this.homeCareAddlCharge.name || 'HC_TASKINFO#LABEL#HOME_SERVICE_CHG';
  }

  /** Asks for the price, unless this very order was the last one asked about. */
  priceOf(flow: Partial<HomeCareResources>): void {
    this.flow = flow;
    const order = JSON.stringify([chargeQuote(flow), flow.selectedLocation]);
    if (order === this.pricedFor) return;
    this.pricedFor = order;
    this.quote.load();
  }

  private getPatientPayable() {
    this.terms = {};
    return forkJoin([
      this.clinics.getExpressClinicpayCharge<ServiceChargeQuote>({ ...chargeQuote(this.flow), ...IN_PAGE }),
      this.homeCare.getHomeCareAddServiceCharge({ ...generateAddlChargeParams(this.flow), ...IN_PAGE }),
    ]).pipe(map(([quote, extra]) => this.mapServiceResponse(quote, extra)));
  }

  private mapServiceResponse(quote: ServiceChargeQuote, extra: ExtraCharge): Priced {
    const price = takeQuote(this.flow.serviceList ?? [], quote);
    if (!price) throw new Failure();
    this.refuse(quote);
    this.allow();
    const value = amountOf(extra.homeCareAdditionalServiceCharge) ?? 0;
    const { homeCareAdditionalServiceChargeDesc: name = '', homeCareAdditionalServiceChargeCode: code } = extra;
    this.homeCareAddlCharge = value ? { name, value, code } : NO_CHARGE;

    const { selectedPatient } = this.flow;
    this.purchase = {
      selections: { selectedPatient },
      selectedServices: price.selectedServices,
      homeVisit: value ? { label: this.visitLabel, amount: value } : undefined,
    };
    const record = servicesCharge(price.payable, { ...price, additionalCharge: value });
    this.show({}, record, sumOfCharges(quote.parsedCharges));
    return this.terms;
  }

  protected rowsOf(charge: Partial<ChargeDetails>, vat?: VatDetails): PriceRow[] {
    const { selectedPayment: payment } = this.flow;
    const payer = isCash(payment) ? { textKey: 'CHOOSE_PAY#LABEL#CASH' } : { text: payment?.billingGrpName };
    return [
      { label: 'HOMECARE_SERV_SUMMARY#LABEL#PAYMENT_CAT', ...payer },
      ...priceRows({ ...LABELS, visit: this.visitLabel }, charge, vat),
    ];
  }
}
