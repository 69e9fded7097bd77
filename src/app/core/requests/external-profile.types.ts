/** What the external provider knows of a person. */
export interface ExternalPerson {
  username?: string;
  firstname?: string;
  lastname?: string;
  /** "male" or "female". */
  gender?: string;
  /** "YYYY-MM-DD". */
  birth_date?: string;
  language?: string;
}

export interface SsoProfile extends ExternalPerson {
  status: string;
  marketingConsent?: boolean;
  mandatoryConsent?: boolean;
}
