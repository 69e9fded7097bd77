import type { ReportFormat } from '../../../src/app/records/data/records.types.ts';
import type { FormTopic } from '../../../src/app/forms/model/form.types.ts';
import type { Language, Text } from '../../text.ts';

/** Of an allergy, a diagnosis or a procedure. */
export interface Finding {
  text: Text;
  /** Doctor id. */
  by: string;
  daysAgo: number;
}

/** One vital sign or result over time. */
export interface Series {
  code: string;
  name: Text;
  unit: string;
  /** The newest first. */
  values: [daysAgo: number, time: string, value: number][];
  low?: number;
  high?: number;
  /** Not among the vital signs; only those who ask for its code get it. */
  hidden?: true;
}

/** One line of a laboratory report. */
export interface ResultLine {
  code: string;
  name: Text;
  value?: number;
  text?: Text;
  range?: string;
  unit?: string;
  mark?: 'N' | 'L' | 'H';
  /** Earlier results. */
  history?: [daysAgo: number, value: number][];
}

/** What a report says; each format has one of them. */
export interface ReportBody {
  results?: ResultLine[];
  /** Paragraphs; HTML in the browser, lines in a PDF. */
  letter?: Text[];
  form?: (language: Language) => FormTopic[];
  /** A page of its own. */
  page?: string;
}

export interface StoredReport {
  id: string;
  encounterId: string;
  /** After the visit began. */
  hoursLater: number;
  title: Text;
  format: ReportFormat;
  kind: 'LAB' | 'RAD' | 'CLN' | 'OTH';
  body: ReportBody;
  attachments?: ('picture' | 'video' | 'document')[];
  /** Its address says "download", so its content wants the list's token. */
  isDownload?: true;
}

export interface Medicine {
  generic?: Text;
  brand: string;
  dose: string;
  unit: Text;
  often: Text;
  route: Text;
  days?: number;
  remarks?: Text;
  /** The doctor ended it so many days after the visit. */
  stoppedAfter?: number;
}

export interface StoredOrder {
  id: string;
  encounterId: string;
  medicines: Medicine[];
  /** What the pharmacy says of it; without a word it takes no orders of this kind. */
  pharmacy?: 'open' | 'ordered' | 'closed';
  noPrint?: true;
}

export interface StoredBill {
  number: string;
  receipt?: string;
  encounterId: string;
  services: [name: Text, amount: number][];
  /** Still to be paid. */
  due?: number;
}

/** A visit that no appointment of the app led to. */
export interface OtherVisit {
  encounterId: string;
  doctor: string;
  facilityId: string;
  daysAgo: number;
  time: string;
  /** A stay in hospital, until so many days later. */
  nights?: number;
  location?: Text;
}

/** All that the hospitals hold under one number. */
export interface History {
  visits?: OtherVisit[];
  allergies?: Finding[];
  diagnoses?: Finding[];
  procedures?: Finding[];
  series?: Series[];
  reports?: StoredReport[];
  orders?: StoredOrder[];
  bills?: StoredBill[];
  deposits?: [daysAgo: number, amount: number, by: Text][];
}
