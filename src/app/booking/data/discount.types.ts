export interface PromoOffers {
  applicablepromocodedtls?: object[];
  appliedpromocodedtls?: object[];
  promoInfo?: unknown;
}

/** Unlike other replies, it writes its status field in capitals. */
export interface PromoApplyResult {
  STATUS?: string;
  data?: Record<string, unknown>;
}

export interface PointsInfo {
  /** Absent when the member has none on record. */
  availablePoints?: number | null;
  /** Points for one unit of currency. */
  pointsMultiple?: number;
  [field: string]: unknown;
}
