import type { Zone } from '../master/master.types';

/** A language that the configuration offers; one made from the device's language has only the first two fields. */
export interface LanguageObject {
  localeCode: string;
  rtl: string;
  localName?: string;
  isDefault?: string;
  otherOptions?: { numberFormat?: string; currencyOptions?: unknown };
}

export interface IdentityRules {
  ziVidPasswordRegex?: string;
  minPasswordLength?: number | string;
  maxPasswordLength?: number | string;
  newRegistration?: { defaultFacilityForRegistration?: string };
  registration?: { max?: number | string };
  [field: string]: unknown;
}

export interface IntegrationSettings {
  roundOrTruncate?: string;
  roundOfDecimals?: number | string;
  defaultTimezone?: Zone;
  [field: string]: unknown;
}

export interface HomeSlide {
  imageUrl?: string;
  /** A web address, opened outside the app. */
  hyperlink?: string;
  /** `path` is an action code of the home page. */
  appDeeplink?: { path?: string; options?: unknown };
  [field: string]: unknown;
}
export type SlidesByLanguage = HomeSlide[] | Record<string, HomeSlide[]>;

export interface ConsentSettings {
  /** "Y": the app asks for the marketing consent. */
  enableConcent?: string;
  /** The provider's page on which consents are managed. */
  concentUrls?: { locale?: string; url?: string }[];
  /** "BLANK": that page opens over the app; else in the phone's browser. */
  browserType?: string;
}

export interface ProviderProfile {
  googleMapApiKey?: string;
  whatsappLink?: string;
  slidesForLanguages?: SlidesByLanguage;
  slidesForSpecialities?: { enable?: string; slides?: SlidesByLanguage };
  manageconcent?: ConsentSettings;
  slides?: HomeSlide[];
  restrictCountriesOnLogin?: string;
  allowedCountryCodes?: string[];
  homecareIntro?: { imageUrl?: string };
  apptHelplineNumber?: string;
  apptWhatsappLink?: string;
  [field: string]: unknown;
}

/** A text, or one for each language. */
export type LabelledText = string | { locale: string; label?: string }[];

export interface HomecareConfig {
  availableServices: {
    title?: LabelledText;
    sub_title?: LabelledText;
    /** "doctor", or a kind of service such as "careservice". */
    type?: string;
    careservicecode?: string;
    config?: unknown;
    [field: string]: unknown;
  }[];
  location: Record<string, unknown>;
  call_option: { number?: string; enable?: boolean; [field: string]: unknown };
  home: Record<string, unknown>;
  /** Markup for each language; like the slides, an empty record when there is none. */
  aboutHomeCare: { locale: string; packageContent?: string }[] | Record<string, never>;
  homeCareSlides: { imageUrl?: string }[] | Record<string, never>;
}

export interface AppFeatures {
  paymentGateway?: { paymentGatewayUrl?: string; enabled?: boolean };
  payableServices?: Record<string, boolean>;
  documents?: {
    download?: unknown;
    linkshare?: unknown;
    upload?: unknown;
    practShareDefault?: string;
    disableDownloadForReportTypes?: string[];
  };
  onlineRegistration?: unknown;
  externalInterface?: unknown;
  ziVidControls?: { checkAppointmentValidation?: unknown };
  enableWalletYn?: unknown;
  [field: string]: unknown;
}

/** The provider's settings for this app, master-data type "configuration". */
export interface AppConfiguration {
  currency?: string;
  entityId?: string;
  languages?: LanguageObject[];
  profile?: ProviderProfile;
  identityRules?: IdentityRules;
  integrationSettings?: IntegrationSettings;
  ziVidSettings?: Record<string, unknown>;
  features?: AppFeatures;
  homecare?: Record<string, unknown>;
  deleteHisAccount?: Record<string, string>;
  [field: string]: unknown;
}
