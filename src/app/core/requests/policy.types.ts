/** An insurance company. */
export interface PayerGroup {
  /** Sent on as `custGroupCode`. */
  code: string;
  desc: string;
  /** Its billing group, sent on as `policyGroup`. */
  BLNGGRPID: string;
}

/** What an insurer has for a person. Its dates come with a time and a zone's offset. */
export interface PolicyLookupResult {
  /** The first one counts. */
  financialDetails?: {
    payerGroupCode?: string;
    payer?: string;
    payerName?: string;
    policy?: string;
    policyName?: string;
    policyNo?: string;
    membershipId?: string;
  }[];
  insDetails?: {
    InsurancePolicy_StartDate?: string;
    InsurancePolicy_ExpiryDate?: string;
    Policy_Holder?: string;
    Class_Name?: string;
    Policy_Number?: string;
  };
  patientDetails?: {
    gender?: string;
    dateofbirth?: string;
    firstName?: string;
    secondName?: string;
    lastName?: string;
  };
}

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
