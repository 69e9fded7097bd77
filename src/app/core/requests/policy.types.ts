/** A policy as a patient reads it; its dates are "YYYY-MM-DD". */
export interface PolicySummary {
  custGroupName?: string | null;
  payerName?: string | null;
  policyName?: string | null;
  policyNumber?: string | number | null;
  membershipNo?: string | number | null;
  policyStartDate?: string | null;
  policyExpiryDate?: string | null;
  policy?: string | null;
}
