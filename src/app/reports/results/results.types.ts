/** A laboratory's report, as the server sends it. */
export interface JsonReportContent {
  /** Date-time text. */
  'Event date'?: string;
  Events?: ReportEvent[] | null;
}

/** One result. */
export interface ReportEvent {
  Code: string;
  Test?: string;
  Result_num?: number | string | null;
  /** A result in words, whose line breaks are "<br/>". */
  Result_Str?: string | null;
  /** Low and high bound, joined by "-". */
  Range?: string | null;
  Uom?: string | null;
  'Normalcy Ind'?: string | null;
  resultNormalCyDtls?: { resultMinValue?: number | string | null; resultMaxValue?: number | string | null }[];
  'Event History'?: { 'Event Date': string; Result_num?: number | string | null }[];
}
