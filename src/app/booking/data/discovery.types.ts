import type { LocalizedText, Practitioner } from '../../core/master/master.types';

/** A doctor at one facility, as the search finds him. */
export interface DiscoveredPractitioner {
  resourceId: string;
  resourceName: { names: LocalizedText };
  facilityId: string;
  /** "latitude,longitude" */
  facilityLocation?: string;
  specialityId: string;
  specialityDesc: { names: LocalizedText };
  speciality_long_desc?: string;
  specialities?: { id: string }[];
  skills?: { id: string }[];
  schedulerControls?: Practitioner['schedulerControls'];
}

export type SearchMatches = Partial<
  Record<'vx_idx_speciality' | 'vx_idx_clinics' | 'vx_idx_skill' | 'vx_idx_practitioner', object[]>
>;

export interface DiscoveredSpeciality {
  specialityName?: LocalizedText | null;
  local_names?: { names?: LocalizedText };
  [field: string]: unknown;
}

/** A symptom that matches a search, with the specialities that treat it. */
export interface SymptomSearchResult {
  names: LocalizedText;
  conceptControls?: { controls?: { applicableSpecialities?: string[] } };
}

export interface OnspotSpeciality {
  specialityId: string;
  available?: boolean;
  [field: string]: unknown;
}

/** The place around which doctors are searched. */
export interface DiscoveryLocation {
  lat?: number;
  lng?: number;
  address?: string;
  /** "C": the device's position. "E": there was none. */
  state?: string;
}

/** A search that the search page runs as it opens. */
export interface PreSearchParams {
  value: string | LocalizedText;
  appointmentType?: string;
  group: string;
  name?: string;
  t: string;
}
