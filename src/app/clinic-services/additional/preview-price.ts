import { inject } from '@angular/core';

import {
  CheckoutDiscounts,
  type DiscountOffers,
  type Priced,
  offersFor,
} from '../../visits/checkout/checkout-discounts';
import type { Purchase } from '../../visits/checkout/checkout-price.component';
import type { PriceRow } from '../../visits/checkout/price-breakdown.component';
import { servicesPriceRows } from '../../visits/checkout/services-price-rows';
import { CLINIC_SERVICE_RULES, calculatePayable } from '../../visits/price/charge-details';
import type { ChargeDetails, ParsedCharge } from '../../core/flows/charge.types';
import { MoneyService } from '../../core/language/money.service';
import { PermissionService } from '../../core/permissions/permission.service';
import type { PermissionCode } from '../../core/permissions/permission.types';
import type { LinkedPatient } from '../../core/session/session.types';
import type { Loadable } from '../../shared/widgets/load-state/load';

export interface PreviewQuote {
  charge: ChargeDetails;
  vat?: ParsedCharge;
  /** The inputs that the provider and the quote allow. */
  allowed: DiscountOffers;
  patient: LinkedPatient;
  facilityId: string;
  selectedServices?: unknown;
}

/** What services or an emergency visit cost, and what is taken off. Each quote starts afresh. */
export abstract class PreviewPrice {
  private readonly money = inject(MoneyService);
  private readonly permission = inject(PermissionService);

  abstract readonly quote: Loadable;
  rows: PriceRow[] = [];
  purchase?: Purchase;
  readonly discounts = new CheckoutDiscounts(CLINIC_SERVICE_RULES, this.money, () => this.draw());
  private terms: Priced = {};
  private allowed?: DiscountOffers;

  get chargeDetails(): Partial<ChargeDetails> | undefined {
    return this.terms.chargeDetails;
  }

  /** Nothing while no price stands on the screen. */
  get netPayable(): number | undefined {
    return this.quote.state() === 'content' ? this.chargeDetails?.netPayable : undefined;
  }

  /** The inputs that the present price leaves room for; nothing when there are none. */
  get offers(): DiscountOffers | undefined {
    const { yetToPay = false, discountDetails } = this.chargeDetails ?? {};
    const takesCodes = yetToPay && !!discountDetails?.applicable;
    return offersFor(this.chargeDetails, this.allowed, { codes: takesCodes, coupons: yetToPay });
  }

  clear(): void {
    this.terms = {};
    this.rows = [];
  }

  protected begin({ charge, vat, allowed, patient, facilityId, selectedServices }: PreviewQuote): void {
    this.terms = { chargeDetails: calculatePayable(charge, this.money) };
    this.allowed = allowed;
    this.purchase = {
      selections: { selectedFacility: facilityId, selectedPatient: { ...patient, patientId: patient.uhid } },
      selectedServices,
    };
    this.discounts.begin(this.terms, vat);
    this.draw();
  }

  protected allows(...codes: PermissionCode[]): boolean {
    return codes.every((code) => !!this.permission.canViewOption(code));
  }

  private draw(): void {
    const { chargeDetails } = this;
    this.rows = chargeDetails ? servicesPriceRows(chargeDetails, this.discounts.chargeVatDetails) : [];
  }
}
