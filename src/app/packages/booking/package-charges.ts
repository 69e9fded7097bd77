import { Injectable, inject } from '@angular/core';
import { type Observable, forkJoin, map, of, tap } from 'rxjs';

import { CheckoutDiscounts, type DiscountOffers, offersFor } from '../../visits/checkout/checkout-discounts';
import type { Purchase } from '../../visits/checkout/checkout-price.component';
import type { PriceRow } from '../../visits/checkout/price-breakdown.component';
import { servicesPriceRows } from '../../visits/checkout/services-price-rows';
import { AppointmentChargesService } from '../../visits/appointments/appointment-charges.service';
import {
  SERVICES_RULES,
  amountOf,
  calculatePayable,
  servicesCharge,
  sumOfCharges,
} from '../../visits/price/charge-details';
import type { ParsedCharge } from '../../core/flows/booking-flow.types';
import { MoneyService } from '../../core/language/money.service';
import { PermissionService } from '../../core/permissions/permission.service';
import type { PermissionCode } from '../../core/permissions/permission.types';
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
export class PackageCharges {
  private readonly api = inject(AppointmentChargesService);
  private readonly services = inject(ExpressClinicsService);
  private readonly homeCare = inject(HomeCareService);
  private readonly money = inject(MoneyService);
  private readonly permission = inject(PermissionService);

  private booking?: PackageBooking;
  readonly quote = new Load(() => this.ask());
  price: PackagePrice = {};
  rows: PriceRow[] = [];
  purchase?: Purchase;
  readonly discounts = new CheckoutDiscounts(SERVICES_RULES, this.money, () => this.draw());
  /** The discounts that the present quote allows. */
  private allowed?: DiscountOffers;

  get canPay(): boolean {
    return this.isKnown && !!this.price.chargeDetails?.yetToPay;
  }

  /** The price stands on the screen. */
  get isKnown(): boolean {
    return this.quote.state() === 'content';
  }

  /** The inputs that this price leaves room for; nothing when there are none. */
  get offers(): DiscountOffers | undefined {
    const { chargeDetails } = this.price;
    const takesCodes = this.canPay && !!chargeDetails?.discountDetails?.applicable;
    return offersFor(chargeDetails, this.allowed, { codes: takesCodes, coupons: this.canPay });
  }

  load(booking: PackageBooking): void {
    this.clear();
    this.booking = booking;
    this.quote.load();
  }

  /** There is no price until the next one is asked for. */
  clear(): void {
    this.quote.clear();
    this.price = {};
    this.rows = [];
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
    const isOn = (option: PermissionCode) => !!this.permission.canViewOption(option);
    this.allowed = {
      isEnablePromo: isOn('ENABLEPROMO') && !quote.disablePromo && marks.promoDiscountApplicable,
      isEnablePoints: isOn('ENABLEPOINTS') && !quote.disablePoints && marks.pointsDiscountApplicable,
      isEnableCoupon: isOn('ENABLECOUPON') && !quote.disableCoupon,
    };

    const visitCharge = amountOf(extra.homeCareAdditionalServiceCharge);
    const chargeStr = quote.charge?.find((row) => row.code === code)?.chargeStr ?? '';
    const record = servicesCharge(this.money.fixDecimalPlaces(payable), {
      additionalCharge: visitCharge,
      discountsOffered: marks.promoDiscountApplicable || marks.pointsDiscountApplicable,
      charge: chargeStr,
    });
    this.price = {
      chargeDetails: calculatePayable(record, this.money),
      ...(visitCharge && {
        visitCharge: {
          name: extra.homeCareAdditionalServiceChargeDesc ?? '',
          code: extra.homeCareAdditionalServiceChargeCode,
          value: visitCharge,
        },
      }),
    };
    const details = {
      discountApplicable: may('discountApplicable') ? 'Y' : 'N',
      ...marks,
      chargeStr,
      servicecost: record.totalAmount,
    };
    this.purchase = {
      selections: {
        selectedFacility: choosenFacility.facilityId,
        selectedPatient: { ...patient, patientId: patient.uhid },
      },
      selectedServices: [{ directiveCode: selectedDirective?.code, conceptCode: code, details, selected: true }],
      couponPackage: {
        package: { ...selectedPackage, chargeStr },
        patient,
        isPackage: true,
        payable: record.totalAmount,
      },
    };
    this.discounts.begin(this.price, sumOfCharges(quote.parsedCharges));
    this.draw();
  }

  private draw(): void {
    const { chargeDetails } = this.price;
    this.rows = chargeDetails ? servicesPriceRows(chargeDetails, this.discounts.chargeVatDetails) : [];
  }
}
