import { Injectable, inject } from '@angular/core';
import { map } from 'rxjs';

import {
  CheckoutDiscounts,
  type DiscountOffers,
  type Priced,
  offersFor,
} from '../../visits/checkout/checkout-discounts';
import type { PriceRow } from '../../visits/checkout/price-breakdown.component';
import {
  EXPRESS_RULES,
  amountOf,
  calculatePayable,
  servicesCharge,
  sumOfCharges,
} from '../../visits/price/charge-details';
import { CrashReportingHandler } from '../../core/crash/crash-reporting.handler';
import type { ServiceChargeQuote } from '../../core/flows/charge.types';
import { MoneyService } from '../../core/language/money.service';
import { PermissionService } from '../../core/permissions/permission.service';
import type { PermissionCode } from '../../core/permissions/permission.types';
import { ExpressClinicsService } from '../../core/requests/express-clinics.service';
import { getMoment } from '../../core/util/dates';
import { Load } from '../../shared/widgets/load-state/load';
import { chargeQuote, type ExpressSelections, type ExpressTerms } from './bodies';
import { takeQuote, totalCost, type ExpressClinicService } from './express-services';

/** What the chosen services cost the patient. Lives as long as the step that books them. */
@Injectable()
export class ExpressCharges {
  private readonly api = inject(ExpressClinicsService);
  private readonly money = inject(MoneyService);
  private readonly permission = inject(PermissionService);
  private readonly crashes = inject(CrashReportingHandler);

  readonly quote = new Load(() => this.getPatientPayable());
  readonly discounts = new CheckoutDiscounts(EXPRESS_RULES, this.money, () => this.draw());
  /** Of the present quote; without a price until it has come. */
  terms: Priced & ExpressTerms = { services: [], logData: [] };
  rows: PriceRow[] = [];

  private selections?: ExpressSelections;
  private chosen: ExpressClinicService[] = [];
  private refusesCoupons = false;
  private refusesPoints = false;

  /** Nothing while there is no price on the screen. */
  get payable(): number | undefined {
    return this.quote.state() === 'content' ? this.terms.chargeDetails?.netPayable : undefined;
  }

  get canRefer(): boolean {
    return !!this.permission.canViewOption('CANREFERFOREC');
  }

  /** Of the chosen services, priced or not. */
  get codes(): string[] {
    return this.chosen.map(({ conceptCode }) => conceptCode);
  }

  /** The inputs that this price leaves room for; nothing when there are none. */
  offers(canPay: boolean): DiscountOffers | undefined {
    const { chargeDetails } = this.terms;
    const isDue = !!chargeDetails?.yetToPay;
    const allows = (code: PermissionCode) => !!this.permission.canViewOption(code);
    const allowed = {
      isEnablePromo: allows('ENABLEPROMO'),
      isEnablePoints: allows('ENABLEPOINTS') && !this.refusesPoints,
      isEnableCoupon: allows('ENABLECOUPON') && !this.refusesCoupons,
    };
    return offersFor(chargeDetails, allowed, { codes: canPay && isDue, coupons: isDue });
  }

  /** Asks for the price anew, without the last quote's discounts. */
  load(selections: ExpressSelections, chosen: ExpressClinicService[]): void {
    this.selections = selections;
    this.chosen = chosen;
    this.terms = { services: [], logData: this.terms.logData };
    this.rows = [];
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
    this.refusesCoupons ||= !!quote.disableCoupon;
    this.refusesPoints ||= !!quote.disablePoints;
    const record = servicesCharge(this.money.fixDecimalPlaces(totalCost(services)), {
      discountsOffered: !!charge,
      charge,
    });
    this.terms = {
      chargeDetails: calculatePayable(record, this.money),
      services,
      logData: [...this.terms.logData, { chargeData: quote, timestamp: getMoment().format() }],
    };
    this.discounts.begin(this.terms, sumOfCharges(quote.parsedCharges));
    this.draw();
    return this.terms;
  }

  private draw(): void {
    const { chargeDetails: charge = {} } = this.terms;
    const vat = this.discounts.chargeVatDetails;
    const discount = (label: string, applied: boolean | undefined, amount = 0, minus = false): PriceRow | false =>
      !!applied && amount > 0 && { label, amount, minus, tone: 'danger' };
    const rows: (PriceRow | false)[] = [
      !vat && { label: 'APPT#MOBILE#TITLE#EXPRESS#SERVICE#APPT#CONSULT#CHARGE', amount: charge.totalAmount },
      !!amountOf(vat?.baseServiceAmount) && {
        label: 'HOMECARE_SERV_SUMMARY#LABEL#SERV_CHG',
        amount: vat?.baseServiceAmount,
      },
      discount('APPT#MOBILE#TITLE#EXPRESS#SERVICE#PROMO#DISCOUNT', charge.isPromoApplied, charge.promoDiscount),
      discount(
        'APPT#MOBILE#TITLE#EXPRESS#SERVICE#POINTS#DISCOUNT',
        charge.isPointsApplied,
        charge.pointsDiscount,
        true,
      ),
      discount('APPT#MOBILE#TITLE#EXPRESS#SERVICE#COUPON#DISCOUNT', charge.isCouponApplied, charge.couponDiscount),
      !!vat && { label: 'APPT#MOBILE#TITLE#EXPRESS#SERVICE#VATAMT', amount: vat.vatDisplayAmount, tone: 'danger' },
      { label: 'FINDDOC#CONFIRM#LABEL#TOTALCHARGES', amount: charge.netPayable, total: true },
    ];
    this.rows = rows.filter((row) => row !== false);
  }
}
