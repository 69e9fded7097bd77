import { Injectable, inject } from '@angular/core';
import { forkJoin, map } from 'rxjs';

import {
  CheckoutDiscounts,
  type DiscountOffers,
  type Priced,
  offersFor,
} from '../../visits/checkout/checkout-discounts';
import type { PriceRow } from '../../visits/checkout/price-breakdown.component';
import {
  amountOf,
  calculatePayable,
  servicesCharge,
  sumOfCharges,
  SERVICES_RULES,
} from '../../visits/price/charge-details';
import type { ServiceChargeQuote } from '../../core/flows/charge.types';
import { Failure } from '../../core/http/failure';
import { MoneyService } from '../../core/language/money.service';
import { PermissionService } from '../../core/permissions/permission.service';
import type { PermissionCode } from '../../core/permissions/permission.types';
import { ExpressClinicsService } from '../../core/requests/express-clinics.service';
import { Load } from '../../shared/widgets/load-state/load';
import { chargeQuote, generateAddlChargeParams, type HomeCareAddlCharge } from '../data/home-care-bodies';
import { HomeCareService, type ExtraCharge } from '../data/home-care.service';
import { isCash, type HomeCareResources } from '../data/home-care.types';
import { totalCost } from '../../visits/appointments/offering';
import { takeQuote } from './service-quote';

const NO_CHARGE: HomeCareAddlCharge = { name: '', value: 0 };
/** The price's own outline shows that it is on its way. */
const IN_PAGE = { isBackgroundProcess: true };

/** What an order at home costs. Lives as long as its page. */
@Injectable()
export class SummaryCharges {
  private readonly clinics = inject(ExpressClinicsService);
  private readonly homeCare = inject(HomeCareService);
  private readonly money = inject(MoneyService);
  private readonly permission = inject(PermissionService);

  /** What the quote on the screen says; empty until there is one. */
  terms: Priced = {};
  homeCareAddlCharge = NO_CHARGE;
  rows: PriceRow[] = [];
  readonly discounts = new CheckoutDiscounts(SERVICES_RULES, this.money, () => this.draw());
  readonly price = new Load(() => this.getPatientPayable());

  private flow: Partial<HomeCareResources> = {};
  private refusesCoupons = false;
  private refusesPoints = false;
  /** The order that the price is for. */
  private pricedFor?: string;

  /** Asks for the price, unless this very order was the last one asked about. */
  priceOf(flow: Partial<HomeCareResources>): void {
    this.flow = flow;
    const order = JSON.stringify([chargeQuote(flow), flow.selectedLocation]);
    if (order === this.pricedFor) return;
    this.pricedFor = order;
    this.price.load();
  }

  /** Nothing while there is no price. */
  getTotalPatPayable(): number | undefined {
    return this.price.state() === 'content' ? this.terms.chargeDetails?.netPayable : undefined;
  }

  offers(): DiscountOffers | undefined {
    const { chargeDetails } = this.terms;
    const isDue = !!chargeDetails?.yetToPay;
    const allows = (code: PermissionCode) => !!this.permission.canViewOption(code);
    const allowed = {
      isEnablePromo: allows('ENABLEPROMO'),
      isEnablePoints: allows('ENABLEPOINTS') && !this.refusesPoints,
      isEnableCoupon: allows('ENABLECOUPON') && !this.refusesCoupons,
    };
    return offersFor(chargeDetails, allowed, { codes: isDue, coupons: isDue });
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
    this.refusesCoupons ||= !!quote.disableCoupon;
    this.refusesPoints ||= !!quote.disablePoints;
    const value = amountOf(extra.homeCareAdditionalServiceCharge) ?? 0;
    const { homeCareAdditionalServiceChargeDesc: name = '', homeCareAdditionalServiceChargeCode: code } = extra;
    this.homeCareAddlCharge = value ? { name, value, code } : NO_CHARGE;

    const chargeDetails = servicesCharge(price.payable, { ...price, additionalCharge: value });
    this.terms = { chargeDetails: calculatePayable(chargeDetails, this.money) };
    this.discounts.begin(this.terms, sumOfCharges(quote.parsedCharges));
    this.draw();
    return this.terms;
  }

  private draw(): void {
    const { chargeDetails: charge = {} } = this.terms;
    const vat = this.discounts.chargeVatDetails;
    const { name, value } = this.homeCareAddlCharge;
    const services = vat ? amountOf(vat.baseServiceAmount) : totalCost(this.flow.serviceList ?? []);
    const discount = (label: string, applied: boolean | undefined, amount = 0): PriceRow | false =>
      !!applied && amount > 0 && { label, amount, tone: 'danger' };
    const rows: (PriceRow | false)[] = [
      !!services && { label: 'HOMECARE_SERV_SUMMARY#LABEL#SERV_CHG', amount: services },
      !!value && { label: name, amount: value },
      {
        label: 'HOMECARE_SERV_SUMMARY#LABEL#PAYMENT_CAT',
        ...(isCash(this.flow.selectedPayment)
          ? { textKey: 'CHOOSE_PAY#LABEL#CASH' }
          : { text: this.flow.selectedPayment?.billingGrpName }),
      },
      discount('APPT#MOBILE#TITLE#EXPRESS#SERVICE#PROMO#DISCOUNT', charge.isPromoApplied, charge.promoDiscount),
      discount('APPT#MOBILE#TITLE#EXPRESS#SERVICE#POINTS#DISCOUNT', charge.isPointsApplied, charge.pointsDiscount),
      discount('APPT#MOBILE#TITLE#EXPRESS#SERVICE#COUPON#DISCOUNT', charge.isCouponApplied, charge.couponDiscount),
      !!vat && { label: 'APPT#MOBILE#TITLE#EXPRESS#SERVICE#VATAMT', amount: vat.vatDisplayAmount, tone: 'danger' },
      { label: 'HOMECARE_SERV_SUMMARY#LABEL#TOTAL_CHG', amount: charge.netPayable, total: true },
    ];
    this.rows = rows.filter((row) => row !== false);
  }
}
