import { Injectable, inject } from '@angular/core';
import { map } from 'rxjs';

import { CheckoutPrice } from '../../visits/checkout/checkout-price';
import type { PriceRow } from '../../visits/checkout/price-breakdown.component';
import { type PriceLabels, priceRows } from '../../visits/checkout/price-rows';
import { SERVICES_RULES, servicesCharge, sumOfCharges } from '../../visits/price/charge-details';
import type { VatDetails } from '../../visits/price/price.types';
import { CrashReportingHandler } from '../../core/crash/crash-reporting.handler';
import type { ChargeDetails, ServiceChargeQuote } from '../../core/flows/charge.types';
import { ExpressClinicsService } from '../../core/requests/express-clinics.service';
import { getMoment } from '../../core/util/dates';
import { Load } from '../../shared/widgets/load-state/load';
import { chargeQuote, type ExpressSelections, type ExpressTerms } from './express-bodies';
import { takeQuote, totalCost, type ExpressClinicService } from './express-services';

const LABELS: PriceLabels = {
  fee: 'HOMECARE_SERV_SUMMARY#LABEL#SERV_CHG',
  promo: 'APPT#MOBILE#TITLE#EXPRESS#SERVICE#PROMO#DISCOUNT',
  points: 'APPT#MOBILE#TITLE#EXPRESS#SERVICE#POINTS#DISCOUNT',
  vat: 'APPT#MOBILE#TITLE#EXPRESS#SERVICE#VATAMT',
  coupon: 'APPT#MOBILE#TITLE#EXPRESS#SERVICE#COUPON#DISCOUNT',
  total: 'FINDDOC#CONFIRM#LABEL#TOTALCHARGES',
};
/** Where the quote doesn't split VAT off. */
const WHOLE_FEE = 'APPT#MOBILE#TITLE#EXPRESS#SERVICE#APPT#CONSULT#CHARGE';

/** What the chosen services cost the patient. Lives as long as the step that books them. */
@Injectable()
export class ExpressCharges extends CheckoutPrice<ExpressTerms> {
  private readonly api = inject(ExpressClinicsService);
  private readonly crashes = inject(CrashReportingHandler);

  readonly quote = new Load(() => this.getPatientPayable());
  terms: ExpressTerms = { services: [], logData: [] };

  private selections?: ExpressSelections;
  private chosen: ExpressClinicService[] = [];

  constructor() {
    super(SERVICES_RULES);
  }

  get canRefer(): boolean {
    return this.allows('CANREFERFOREC');
  }

  /** Of the chosen services, priced or not. */
  get codes(): string[] {
    return this.chosen.map(({ conceptCode }) => conceptCode);
  }

  /** Asks for the price anew, without the last quote's discounts. */
  load(selections: ExpressSelections, chosen: ExpressClinicService[]): void {
    this.selections = selections;
    this.chosen = chosen;
    this.terms = { services: [], logData: this.terms.logData };
    this.quote.load();
  }

  private getPatientPayable() {
    const body = { ...chargeQuote(this.selections!, this.chosen), isBackgroundProcess: true };
    return this.api.getExpressClinicpayCharge<ServiceChargeQuote>(body).pipe(map((quote) => this.take(quote)));
  }

  private take(quote: ServiceChargeQuote): ExpressTerms {
    const priced = takeQuote(this.chosen, quote);
    // A missing price must not pass for a price of 0.
    if (!priced) throw new Error('The quote names no price.');
    const { services, charge } = priced;
    this.crashes.captureMessage('Success Fetching appointment charge for Express clinic appointment');
    this.refuse(quote);
    this.allow();
    const record = servicesCharge(this.money.fixDecimalPlaces(totalCost(services)), {
      discountsOffered: !!charge,
      charge,
    });
    const logData = [...this.terms.logData, { chargeData: quote, timestamp: getMoment().format() }];
    this.show({ services, logData }, record, sumOfCharges(quote.parsedCharges));
    return this.terms;
  }

  protected rowsOf(charge: Partial<ChargeDetails>, vat?: VatDetails): PriceRow[] {
    return priceRows(vat ? LABELS : { ...LABELS, fee: WHOLE_FEE }, charge, vat);
  }
}
