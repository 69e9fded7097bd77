import type { LocalizedText } from '../master/master.types';

type Amount = number | string;

/** The price breakdown of one appointment or booking. VAT is kept beside it. */
export interface ChargeDetails {
  consultationFee: number;
  hospitalFee: number;
  totalAmount: number;
  /** The patient's share as the server tells it, before any discount of the app. */
  payableAmount: number;
  /** Of a discount criterion. */
  discountAmount: number;
  discountPercentage?: number;
  /** After the criterion or promo codes; coupons are taken from this. */
  discountedPayable: number;
  /** Of a visit at home, beside its services: only coupons take anything off it. */
  additionalCharge?: number;
  /** What is to be paid. */
  netPayable: number;
  yetToPay?: boolean;
  /** Whether discount inputs may be offered, with the server's charge text for them. */
  discountDetails?: { applicable: boolean; charge?: unknown };

  promoDiscount?: number;
  isPromoApplied?: boolean;
  appliedpromocodedtls?: unknown[] | null;
  couponDiscount?: number;
  isCouponApplied?: boolean;
  couponTitle?: string[];
  appliedcouponcodedtls?: LoyaltyCoupon[] | null;
  disableCoupon?: boolean;
  pointsDiscount?: number;
  isPointsApplied?: boolean;
  appliedPoints?: unknown;
  disablePoints?: boolean;
  /** What a package's coupon does to its price. */
  generalDiscount?: number;
  isGeneralDiscountApplied?: boolean;
  generalDiscountDetails?: { services: unknown };
  /** The services as the last code or points have priced them. */
  netchargedtls?: unknown;
  _payableWithoutCoupon?: number;
  _payableWithoutPoints?: number;

  // Of a booking.
  isFreeFollowUp?: boolean;
  insuranceDetails?: InsuranceEntry | null;

  // Of a listed appointment.
  /** What of the price is VAT. */
  parsedCharge?: ParsedCharge;
  freeFollowUpYn?: string;
  insuranceFinDtls?: InsuranceEntry[];
  isInsurancePatient?: boolean;
  billingGroupCode?: string;
  checkOverride?: boolean;
  overrideValues?: ActionOverrides;
}

/** A coupon of the loyalty programme; a booking or a payment sends back those that it spends. */
export interface LoyaltyCoupon {
  couponSequenceNo: string;
  /** Its face value. */
  cashDiscount: Amount;
  desc?: LocalizedText;
  couponTitle?: string;
  /** `code` names the health package that it belongs to; with a `discount` the server works out its effect. */
  wellnessCouponInfo?: { code?: string; discount?: Amount };
  [field: string]: unknown;

  // Written by the app.
  loyaltyId?: string;
  selected?: boolean;
  /** What the last choice takes of it. */
  couponBurnt?: number;
  isWellnessCoupon?: boolean;
}

/** The texts "true" and "false"; anything else overrides nothing. */
export type ActionOverrides = Partial<Record<'checkInAllowed' | 'cancelAllowed' | 'changeAllowed', unknown>>;

/** A policy as a charge names it. */
export interface InsuranceEntry {
  payerGroupCode?: string;
  payerGroupDesc?: string;
  policyno?: string;
  policyExpireDate?: string;
  [field: string]: unknown;
}

/** What has to be asked about a patient's policy before the booking goes on. */
export interface ValidationDetails {
  fetchMissingDemographics?: boolean;
  promptCashAppt?: boolean;
  canPayWithCash?: boolean;
  canManageInsurance?: boolean;
  missingDemographics?: unknown;
  billingGroupExpiredInEM?: unknown;
  promptLabels?: PromptLabels;
}

/** The server's own words for a policy prompt. */
export interface PromptLabels {
  header?: string;
  title?: string;
  subtitle?: string;
  alert?: string;
  buttonLabel?: string;
  /** Some servers send it as a text. */
  hideNoButton?: boolean | string;
}

export interface ParsedCharge {
  baseServiceAmount?: Amount;
  vatAmount?: Amount;
  vatExemptedAmt?: Amount;
}

/** The price of one visit as the records server tells it; flags are "Y" and "N". */
export interface ChargeReply {
  consultationFee?: Amount;
  hospitalFee?: Amount;
  totalAmount?: Amount;
  patientPayableAmount?: Amount;
  parsedCharge?: ParsedCharge;
  charge?: unknown;
  discount?: { discountApplicable?: string; promoDiscountApplicable?: string; pointsDiscountApplicable?: string };
  disableCoupon?: boolean;
  disablePoints?: boolean;
  freeFollowUpYn?: string;
  visitTypeCode?: string;

  billingGroupCode?: string;
  isInsurancePatient?: boolean;
  insuranceFinDtls?: InsuranceEntry[];
  insuranceDetails?: { insuranceFinDtls?: InsuranceEntry[] };
  enableManageInsurance?: boolean;
  checkPolicyValidation?: boolean;
  validationDetails?: ValidationDetails;

  // For listed appointments only.
  apptRefNo?: string;
  /** "ERROR": this one has no price. */
  status?: string;
  displayErrorMessage?: string;
  checkOverride?: boolean;
  overrideValues?: ActionOverrides;
}

/** What ordered services cost. */
export interface ServiceChargeQuote {
  /** One amount for one service, else one for each code. */
  patientPayableAmount?: Amount | { code: string; charge: Amount }[] | null;
  charge?: { code: string; chargeStr?: string }[];
  discount?: { code: string; discountApplicable?: string }[];
  disableCoupon?: boolean;
  disablePoints?: boolean;
  parsedCharges?: ParsedCharge[];
  /** In its place, for one service. */
  parsedCharge?: ParsedCharge;
}

export interface DiscountCriterion {
  apptRefNo?: string;
  /** "DISCOUNT-PERCENTAGE" or "DISCOUNT-AMOUNT"; any other gives no discount. */
  criteriaId?: string;
  criteriaValue?: Amount;
}
