export const VAT = 0.15;
/** What an insured patient pays of the price. */
export const PATIENT_SHARE = 0.2;
