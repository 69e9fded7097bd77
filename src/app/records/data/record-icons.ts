import { alertCircleOutline, bandageOutline, clipboardOutline } from 'ionicons/icons';

const REPORTS = './assets/icon/reports/';
const VISITS = './assets/icon/visits/';

const RECORD_TYPES = ['CLNT', 'LBIN', 'RDIN'];
const PATIENT_CLASSES = ['EM', 'HC', 'IP', 'OP'];
const FINDINGS: Partial<Record<string, string>> = { Allergy: alertCircleOutline, Procedure: bandageOutline };

/** The picture of a kind of report; the kinds that a server invents share one. */
export function reportIcon(recordType?: string): string {
  return `${REPORTS}${RECORD_TYPES.includes(recordType ?? '') ? recordType : 'other'}.svg`;
}

/** "IP" is a stay in hospital. */
export function visitIcon(patientClass?: string): string {
  return `${VISITS}${PATIENT_CLASSES.includes(patientClass ?? '') ? patientClass : 'other'}.svg`;
}

/** The picture of a category of the clinical history. */
export function summaryIcon(category: string): string {
  return FINDINGS[category] ?? clipboardOutline;
}
