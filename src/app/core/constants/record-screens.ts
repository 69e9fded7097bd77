import type { PermissionCode } from '../permissions/permission.types';
import type { TabRecord } from './appointment-screens';

/** A tab without a permission code isn't offered; only an address with its `path` as fragment opens it. */
export const RECORD_DETAIL_TABS: readonly TabRecord[] = [
  { id: 'SUMMARY', path: 'summary', label: 'TAB#LBL#SUMMARY', permission: 'ENABLESUMMARYINDTLS' },
  { id: 'PARAMETERS', path: 'parameters', label: 'TAB#LBL#PARAMETERS', permission: 'ENABLEPARAMETERINDTLS' },
  { id: 'VACCINES', path: 'vaccines', label: 'TAB#LBL#VACCINES', permission: 'ENABLEVACCINESINDTLS' },
  { id: 'CALENDAR', path: 'calendar', label: 'TAB#LBL#CALENDAR', permission: 'ENABLEPATIENTCALANDARINDTLS' },
  { id: 'VISITS', path: 'visits', label: 'TAB#LBL#VISITS', permission: 'ENABLEVISITSINDTLS' },
  { id: 'REPORTS', path: 'reports', label: 'TAB#LBL#REPORTS', permission: 'ENABLEREPORTSINDTLS' },
  {
    id: 'PRESCRIPTIONS',
    path: 'prescriptions',
    label: 'TAB#LBL#PRESCRIPTIONS',
    permission: 'ENABLEPRESCRIPTIONINDTLS',
  },
  { id: 'BILLS', path: 'bills', label: 'TAB#LBL#BILLS', permission: 'ENABLEBILLINDTLS' },
  { id: 'FLOWSHEET', path: 'flowsheet', label: 'TAB#LBL#FLOWSHEET' },
  { id: 'DEPOSITS', path: 'deposits', label: 'TAB#LBL#DEPOSITS', permission: 'ENABLEDEPOSITINDTLS' },
];

export const VACCINE_TABS: readonly TabRecord[] = [
  { id: 'BYDUE', path: 'bydue', label: 'TAB#LBL#BYDUE' },
  { id: 'BYVACCINE', path: 'byvaccine', label: 'TAB#LBL#BYVACCINE' },
];

/** The chips of a vaccine; `time` is the key under which its record keeps the state of that dose. */
export const VACCINE_DOSE_COLUMNS: readonly {
  readonly time: string;
  readonly name: string;
  readonly nameShort: string;
}[] = [
  { time: 'BIRTH', name: 'Birth', nameShort: '0' },
  { time: '2M', name: '2 months', nameShort: '2M' },
  { time: '4M', name: '4 months', nameShort: '4M' },
  { time: '6M', name: '6 months', nameShort: '6M' },
  { time: '9M', name: '9 months', nameShort: '9M' },
  { time: '12M', name: '12 months', nameShort: '12M' },
  { time: '18M', name: '18 months', nameShort: '18M' },
  { time: '24M', name: '24 months', nameShort: '24M' },
  { time: '6Y', name: '6 years', nameShort: '6Y' },
];

export interface PatientViewSection {
  readonly id: string;
  readonly label: string;
  /** The tab of the record details that "View all" opens. */
  readonly fragment: string;
  readonly dataLimit?: number;
  readonly permission: PermissionCode;
}
export const PATIENT_VIEW_SECTIONS: readonly PatientViewSection[] = [
  { id: 'SUMMARY', label: 'TAB#LBL#SUMMARY', fragment: 'summary', permission: 'ENABLESUMMARYINVIEW' },
  { id: 'PARAMETERS', label: 'PATIENT#LBL#PARAMETERS', fragment: 'parameters', permission: 'ENABLEPARAMETERINVIEW' },
  { id: 'TASKS', label: 'PATIENT#LBL#TASKS', fragment: 'calendar', dataLimit: 3, permission: 'ENABLETASKSINVIEW' },
  { id: 'VISITS', label: 'PATIENT#LBL#VISITS', fragment: 'visits', dataLimit: 3, permission: 'ENABLEVISITSINVIEW' },
  { id: 'REPORTS', label: 'PATIENT#LBL#REPORTS', fragment: 'reports', dataLimit: 3, permission: 'ENABLEREPORTSINVIEW' },
  {
    id: 'PRESCRIPTION',
    label: 'PATIENT#LBL#PRESCRIPTION',
    fragment: 'prescriptions',
    dataLimit: 3,
    permission: 'ENABLEPRESCRIPTIONINVIEW',
  },
  {
    id: 'DEPOSIT',
    label: 'PATIENT#LBL#DEPOSIT',
    fragment: 'deposits',
    dataLimit: 3,
    permission: 'ENABLEDEPOSITINVIEW',
  },
  { id: 'BILLS', label: 'PATIENT#LBL#BILLS', fragment: 'bills', dataLimit: 3, permission: 'ENABLEBILLSINVIEW' },
];

/** A tab with a `check` is shown only while the page holds a value of that name. */
export const VISIT_TABS: readonly (TabRecord & { readonly check?: { readonly key: string } })[] = [
  { id: 'VISITDETAIL', path: 'visit-detail', label: 'TAB#VST#DETAIL' },
  { id: 'REPORTS', path: 'reports', label: 'TAB#VST#REPORTS' },
  { id: 'PRESCRIPTION', path: 'prescriptions', label: 'TAB#VST#PRESCRIPTION' },
  { id: 'BILLS', path: 'bills', label: 'TAB#VST#BILLS' },
  { id: 'CHAT', path: 'chat', label: 'TAB#VST#CHAT', check: { key: 'chatData' } },
];

export const CAREPLAN_TABS: readonly { readonly code: string; readonly label: string }[] = [
  { code: 'ACTIVE', label: 'CAREPLAN#ALLPAGE#TABS#ACTIVE' },
  { code: 'PAST', label: 'CAREPLAN#ALLPAGE#TABS#PAST' },
];

export const SUMMARY_SECTIONS: readonly { readonly label: string; readonly attribute: string }[] = [
  { label: 'SUMMARY#LBL#ALLERGY', attribute: 'Allergy' },
  { label: 'SUMMARY#LBL#DIAGNOSIS', attribute: 'Diagnosis' },
  { label: 'SUMMARY#LBL#PROCEDURE', attribute: 'Procedure' },
];

export interface PrescriptionField {
  readonly id: string;
  readonly attribute: string;
  readonly label: string;
  readonly type?: 'uom' | 'date';
}
export const PRESCRIPTION_FIELDS: readonly PrescriptionField[] = [
  { id: 'dosage', attribute: 'dosage', label: 'PRESCRIPTION#LBL#DOSE', type: 'uom' },
  { id: 'frequencyText', attribute: 'frequencyText', label: 'PRESCRIPTION#LBL#FREQUENCY' },
  { id: 'startDateTime', attribute: 'startDateTime', label: 'PRESCRIPTION#LBL#STARTDATE', type: 'date' },
  { id: 'endDateTime', attribute: 'endDateTime', label: 'PRESCRIPTION#LBL#ENDDATE', type: 'date' },
  { id: 'drugRemarks', attribute: 'drugRemarks', label: 'PRESCRIPTION#LBL#REMARKS' },
];
