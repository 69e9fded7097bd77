import { Injectable, inject } from '@angular/core';
import { type Observable, forkJoin, map, of, tap } from 'rxjs';

import { CheckoutPrice, buyerOf } from '../../visits/checkout/checkout-price';
import type { Purchase } from '../../visits/checkout/checkout-price.component';
import { servicesRows } from '../../visits/checkout/price-rows';
import { AppointmentChargesService } from '../../visits/appointments/appointment-charges.service';
import { SERVICES_RULES, amountOf, servicesCharge, sumOfCharges } from '../../visits/price/charge-details';
import type { ParsedCharge } from '../../core/flows/booking-flow.types';
import { ExpressClinicsService } from '../../core/requests/express-clinics.service';
import { type ExtraCharge, HomeCareService } from '../../home-care/data/home-care.service';
import { Load } from '../../shared/widgets/load-state/load';
import { modeOf, type PackageBooking } from './booking-mode';
import { chargeRequest, homeChargeRequest, visitChargeRequest, type PackagePrice } from './package-bodies';

/** What a package costs. Flags are "Y" and "N"; rows name what they are for by its code. */
interface PackageQuote {
  patientPayableAmount?: number | string;
  charge?: { code?: string; chargeStr?: string }[];
  discount?: {
    code?: string;
    discountApplicable?: string;
    promoDiscountApplicable?: string;
    pointsDiscountApplicable?: string;
  }[];
  parsedCharges?: ParsedCharge[];
  disableCoupon?: boolean;
  disablePoints?: boolean;
  disablePromo?: boolean;
}

/** The price of the chosen visit for the chosen patient. Each quote starts afresh, without the last one's discounts. */
@Injectable()
export class PackageCharges extends CheckoutPrice<PackagePrice> {
  private readonly api = inject(AppointmentChargesService);
  private readonly services = inject(ExpressClinicsService);
  private readonly homeCare = inject(HomeCareService);

  private booking?: PackageBooking;
  readonly quote = new Load(() => this.ask());
  terms: PackagePrice = {};
  purchase?: Purchase;
  protected readonly rowsOf = servicesRows;

  constructor() {
    super(SERVICES_RULES);
  }

  load(booking: PackageBooking): void {
    this.clear();
    this.booking = booking;
    this.quote.load();
  }

  /** There is no price until the next one is asked for. */
  clear(): void {
    this.quote.clear();
    this.terms = {};
  }

  private ask(): Observable<PackageQuote> {
    const booking = this.booking!;
    const [quote, extra]: [Observable<PackageQuote>, Observable<ExtraCharge>] =
      modeOf(booking).price === 'PACKAGE'
        ? [this.api.getPackageCharges(chargeRequest(booking)), of({})]
        : [
            this.services.getExpressClinicpayCharge(homeChargeRequest(booking)),
            this.homeCare.getHomeCareAddServiceCharge(visitChargeRequest(booking)),
          ];
    return forkJoin([quote, extra]).pipe(
      tap(([reply, visit]) => this.take(booking, reply, visit)),
      map(([reply]) => reply),
    );
  }

  private take(booking: PackageBooking, quote: PackageQuote, extra: ExtraCharge): void {
    const payable = amountOf(quote.patientPayableAmount);
    // A missing price must not pass for a price of 0.
    if (payable === undefined) throw new Error('The quote names no price.');
    const { selectedPackage, selectedPatient: patient, selectedDirective, choosenFacility } = booking;
    const { code } = selectedPackage;
    const may = (flag: 'discountApplicable' | 'promoDiscountApplicable' | 'pointsDiscountApplicable') =>
      !!quote.discount?.some((row) => row.code === code && row[flag] === 'Y');
    const marks = {
      promoDiscountApplicable: may('promoDiscountApplicable'),
      pointsDiscountApplicable: may('pointsDiscountApplicable'),
    };
    this.allow({
      promo: !quote.disablePromo && marks.promoDiscountApplicable,
      points: !quote.disablePoints && marks.pointsDiscountApplicable,
      coupons: !quote.disableCoupon,
    });

    const visitCharge = amountOf(extra.homeCareAdditionalServiceCharge);
    const chargeStr = quote.charge?.find((row) => row.code === code)?.chargeStr ?? '';
    const record = servicesCharge(this.money.fixDecimalPlaces(payable), {
      additionalCharge: visitCharge,
      discountsOffered: marks.promoDiscountApplicable || marks.pointsDiscountApplicable,
      charge: chargeStr,
    });
    const terms: PackagePrice = {
      visitCharge: visitCharge
        ? {
            name: extra.homeCareAdditionalServiceChargeDesc ?? '',
            code: extra.homeCareAdditionalServiceChargeCode,
            value: visitCharge,
          }
        : undefined,
    };
    const details = {
      discountApplicable: may('discountApplicable') ? 'Y' : 'N',
      ...marks,
      chargeStr,
      servicecost: record.totalAmount,
    };
    this.purchase = {
      selections: buyerOf(patient, choosenFacility.facilityId),
      selectedServices: [{ directiveCode: selectedDirective?.code, conceptCode: code, details, selected: true }],
      couponPackage: {
        package: { ...selectedPackage, chargeStr },
        patient,
        isPackage: true,
        payable: record.totalAmount,
      },
      homeVisit: visitCharge
        ? { label: 'HEALTH_PKG_CRM#LABEL#PAYMENT#HOMECARESRVCHARGE', amount: visitCharge }
        : undefined,
    };
    this.show(terms, record, sumOfCharges(quote.parsedCharges));
  }
}
