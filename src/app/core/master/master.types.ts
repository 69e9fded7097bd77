/** The name of a time zone, such as "Asia/Riyadh". No other text, a facility's id above all, passes for one. */
export type Zone = `${string}/${string}` | 'UTC';

/** One entry of a text or name that the server sends in several languages. */
export interface LocalizedEntry {
  locale: string;
  name?: string;
  text?: string;
  description?: string;
  imageURL?: string;
  [field: string]: unknown;
}
export type LocalizedText = LocalizedEntry[];

export interface MasterDataHeader {
  type: string;
  version: string;
}

/** A unit of the master-data download and of its cache; no body means that the version we hold is current. */
export interface MasterDataEntry {
  header: MasterDataHeader;
  body?: Record<string, unknown> | null;
}

export interface MasterCode {
  code: string;
  value?: LocalizedText;
  [field: string]: unknown;
}

export interface MasterCodeList {
  domain: string;
  codes: MasterCode[];
}

/** A window around an appointment's time in which an action is offered. */
export interface SchedulePolicy {
  minPeriod?: string | number;
  minPeriodUnit?: 'H' | 'M' | 'D';
  minPeriodFactor?: 'BEFORE' | 'AFTER';
  maxPeriod?: string | number;
  maxPeriodUnit?: 'H' | 'M' | 'D';
  maxPeriodFactor?: 'BEFORE' | 'AFTER';
}

export interface CheckInRestrictions {
  geolocation?: { enabled?: string | number | boolean; unit?: string; distance?: number | string };
  /** `ssid`: network names joined by commas. */
  wifi?: { enabled?: string | number | boolean; ssid?: string };
  [field: string]: unknown;
}

export interface SchedulingRules {
  offsetTimeForDirectBooking?: number | string;
  defaultTimezone?: Zone;
  helplineNumber?: string;
  helplineWhatsapp?: string;
  registrationRequiredForRequest?: boolean | string;
  others?: { showQueueNo?: string; [field: string]: unknown };
  ziVidSettings?: { hideFacilityForNormalVisit?: boolean; hideFaciltyUnderContactUs?: boolean };
  checkInPolicy?: SchedulePolicy & { restrictions?: CheckInRestrictions };
  cancelPolicy?: SchedulePolicy;
  changePolicy?: SchedulePolicy;
  hcCancelPolicy?: SchedulePolicy;
  hcChangePolicy?: SchedulePolicy;
  cancelPackage?: SchedulePolicy;
  changePackage?: SchedulePolicy;
  videoConsult?: { policy?: SchedulePolicy };
  onspotConsult?: { policy?: SchedulePolicy };
  [field: string]: unknown;
}

export interface Facility {
  facilityId: string;
  facilityName: LocalizedText;
  facilityAddress?: LocalizedText;
  /** Latitude and longitude joined by a comma. */
  facilityGeoLocation?: string;
  /** `type` "EMR" is for emergencies; `contact` names who answers. */
  directory?: { type: string; number: string; contact?: LocalizedText }[];
  facilityControls?: { schedulingRules?: SchedulingRules };
  lastVisitDate?: string;
  profiles?: unknown;
  [field: string]: unknown;
}

export interface Practitioner {
  resourceId: string;
  personId?: string;
  resourceName: LocalizedText;
  resourceAvatarURL?: string;
  specialityId: string;
  /** In English; a doctor from the search brings it in every language. */
  specialityDesc?: string | { names: LocalizedText };
  schedulerControls?: { consultType?: string; [field: string]: unknown };
  additionalInfo?: { info?: LocalizedText; [field: string]: unknown };
  facilityId?: string;
  availFacilities?: string[];
  [field: string]: unknown;
}

export interface Speciality {
  specialityId: string;
  specialityName: LocalizedText;
  facilityId?: string;
  [field: string]: unknown;
}

export interface FacilityServices {
  facilityId: string;
  practitioners?: Practitioner[];
  specialities?: Speciality[];
  /** Written by the sort by distance. */
  facilityGeoLocation?: { lat: string; lng: string };
  km?: number;
  checkInPolicy?: CheckInRestrictions;
  isWithinDistance?: boolean;
  [field: string]: unknown;
}

/** The signed-in patient's own facilities, newest visit per facility. */
export interface PatientFacilities {
  actualData: Facility[];
  facilityList: Facility[];
  facilityProfile: { facilityId: string; profile: unknown }[];
  facilityArray: string[];
}

export interface RecentPractitioner {
  resourceId: string;
  personId?: string;
  appointmenttype: 'VIDEO' | 'HOSPITAL';
  facility_id?: string;
  /** The patient's `uhid`. */
  patient_id?: string;
  /** "YYYY-MM-DD HH:mm" */
  consultDttm?: string;
  clinicCode?: string;
  selected?: boolean;
  [field: string]: unknown;
}

export interface PractitionerAccessList {
  practitioners: { id: string; pId?: string }[];
}

export interface ProfileSection {
  /** "slideshow", "text", "detailedlist" or "gallery", in any letter case. */
  sectionType?: string;
  title?: string;
  /** HTML in a text section. */
  content?: string | { imageUrl?: string; avatarURL?: string; title?: string; description?: string }[];
}

export interface PractitionerProfile {
  personId?: string;
  profile?: { locale: string; sections?: ProfileSection[] }[];
}

export interface FacilityProfile {
  facilityId: string;
  profile?: { locale: string; sections?: ProfileSection[] }[];
  /** `type`: "FB", "LI", "TW" or "YT". */
  socialMedia?: { type: string; URL: string }[];
}

export interface DirectiveConcept {
  code: string;
  packageDtls?: {
    displayPriority?: number;
    modeOfServices?: string[] | string;
    isPackageApplicable?: string;
    [field: string]: unknown;
  };
  /** The owning directive without its concepts. */
  _directiveRef?: Directive;
  _displayPriority?: number;
  _modeOfServices?: string[];
  homecareInfo?: { directiveCode: string; conceptCode: string };
  [field: string]: unknown;
}

export interface Directive {
  code: string;
  directiveGroup?: string;
  isPackageApplicable?: string;
  concepts?: DirectiveConcept[];
  [field: string]: unknown;
}

export interface LocaleLabels {
  locale: string;
  labels: Record<string, string>;
}

export interface MaintenanceWindow {
  enable: string;
  /** "YYYY-MM-DD hh:mm:ss", local time, hour from 00 to 23. */
  startTime: string;
  endTime: string;
}

export interface QuickAction {
  type: string;
  title: string;
  [field: string]: unknown;
}
export interface QuickActionConfig {
  enable: boolean;
  actions?: QuickAction[];
}
