/** One town. */
export interface CityDetail {
  townCode: string;
  townDesc?: string;
  cityCode: string;
  cityDesc?: string;
  stateCode: string;
  stateDesc?: string;
}

/** An occupation, marital status, religion or payer. */
export interface MasterRow {
  code: string;
  desc: string;
}

/** An insurance company. */
export interface PayerGroup extends MasterRow {
  /** Its billing group. */
  BLNGGRPID?: string;
}

export interface PolicyType {
  policyCode: string;
  policyName: string;
  /** Input kind of the policy number. */
  policyNoFormat?: string;
}

export interface AltIdControls {
  /** Who is asked for it: "A", "N", "IN", "V", "N_IN", "N_V" or "IN_V". */
  nationalOrInternational?: string;
  /** The exact length; 0 for any. */
  length?: number;
  pattern?: string;
  /** Input kind. */
  format?: string;
}

export type MandatoryAltIdCodes = Partial<Record<'citizen' | 'nonCitizen' | 'visitor', string[]>>;

/** A kind of identifier: "NATID", "ALT1" (border number), "ALT2" (passport), "ALT3" (mobile number) or another. */
export interface AltIdType {
  code: string;
  desc?: string;
  controls?: AltIdControls;
  /** For citizens, residents and visitors, in place of `controls`. */
  typeControls?: Partial<Record<'Y' | 'N' | 'V', AltIdControls>>;
  mandatoryAltIdCodes?: MandatoryAltIdCodes;
}

export interface IdValidationRules {
  nationalId?: { pattern?: string };
  iqamaId?: { pattern?: string };
  boarderId?: { pattern?: string };
  passport?: { pattern?: string; min?: number; max?: number };
  visitor?: { hideOnEditForVisitor?: boolean; showOnEdit?: boolean };
}

export interface DemographicsPrefillRule {
  field: 'nationalId' | 'iqamaId' | 'borderId' | 'passport';
  /** -2 for any length. */
  length: number;
  type: 'AUTOCOMPLETE' | 'BLUR';
}

export interface AltIdMaster {
  codes?: AltIdType[];
  idValidationJson?: IdValidationRules;
  demographicsPrefill?: {
    enable?: boolean;
    settings?: Partial<Record<'CITIZEN' | 'NONCITIZEN' | 'VISITOR', DemographicsPrefillRule>>;
  };
}

export interface FieldRule {
  hide?: boolean;
  mandatory?: boolean;
  default?: unknown;
  /** Of `citizen` only. */
  acceptVisitor?: boolean;
}

export interface NameField {
  /** Name of its control. */
  code: string;
  /** Its title; may end in "*". */
  desc?: string;
  mandatory?: boolean;
  maxLength?: number;
  hide?: boolean;
}

export type ContactRuleKey =
  | 'address'
  | 'address2'
  | 'citizen'
  | 'city'
  | 'country'
  | 'email'
  | 'employment'
  | 'mobile'
  | 'pinCode'
  | 'state'
  | 'region';

export type FinanceRuleKey =
  'payergroup' | 'payer' | 'policyname' | 'policyNumber' | 'policyStartDate' | 'policyEndDate';

/** What shapes the registration form of three sections. */
export interface RegistrationFieldParams extends Partial<
  Record<ContactRuleKey | FinanceRuleKey | 'gender' | 'dob' | 'careOf' | 'financialDetails', FieldRule>
> {
  patientName?: { langArray?: { code: string; nameList?: NameField[] }[] };
  altIdView?: { mandatoryAltIdCodes?: MandatoryAltIdCodes };
}

export interface PatientDemographics {
  firstName?: string;
  secondName?: string;
  lastName?: string;
  /** Holds over `lastName`. */
  familyName?: string;
  gender?: string;
  altIds?: { altIdType: string; altId: string | null }[];
  /** Code of the nationality; the server spells it so. */
  nationlity?: string;
  occupationCode?: string;
  occupation?: string;
  maritalStatusCode?: string;
  maritalStatus?: string;
  religionCode?: string;
  religion?: string;
}

export interface PolicyFinancialDetails {
  policyName?: string;
  payerName?: string;
  policyNo?: string;
  membershipId?: string;
  policy?: string;
  payerGroupCode?: string;
  payer?: string;
}

/** Its dates carry a time and a zone's offset; only the day counts. */
export interface PolicyLookupResult {
  financialDetails?: PolicyFinancialDetails[];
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
