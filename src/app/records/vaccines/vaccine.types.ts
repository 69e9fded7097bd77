/** "C" given, "D" due, "E" something is wrong with it, "U" still to come. */
export type DoseState = 'C' | 'D' | 'E' | 'U';

/** One dose; what isn't known is an empty text. */
export interface VaccineDose {
  VaccineType: string;
  vaccineStatus: DoseState;
  period: string;
  /** When it was given: "DD-MMM-YYYY", or any standard form. */
  date: string;
  age: string;
  administeredBy: string;
  place: string;
}

export interface VaccineRecord {
  drugName: string;
  drugDesc: string;
  /** "I" is injected, "D" are drops. */
  insulin: string;
  /** By the `time` of a dose column. */
  dosageRecords: { status: Partial<Record<string, DoseState>> };
  vaccineDetails: VaccineDose[];
}

/** A vaccine at the age at which it falls due. */
export interface VaccineScheduleEntry {
  time: string;
  drugName: string;
  insulin: string;
  status: DoseState;
}

/** What the page of a vaccine's doses is opened with. */
export interface OpenedVaccine {
  drugDetails?: VaccineRecord;
}

/** Picture and text of each state. */
export const DOSE_STATES: Record<DoseState, { look: string; text: string }> = {
  C: { look: 'done', text: 'VACCINE#STATE#DONE' },
  D: { look: 'due', text: 'VACCINE#STATE#DUE' },
  E: { look: 'error', text: 'VACCINE#STATE#ERROR' },
  U: { look: 'upcoming', text: 'VACCINE#STATE#FUTURE' },
};

export const GIVEN_AS: Partial<Record<string, string>> = {
  I: './assets/icon/records/injection.svg',
  D: './assets/icon/records/drops.svg',
};
