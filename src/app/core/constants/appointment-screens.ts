import type { PermissionCode } from '../permissions/permission.types';

export interface TabRecord {
  readonly id: string;
  /** The page selects and compares tabs by it. */
  readonly path: string;
  readonly label: string;
  readonly permission?: PermissionCode;
  readonly display?: boolean;
  readonly priority?: number;
}

/** Shown by permission code, smallest priority first. */
export const APPOINTMENT_LIST_TABS: readonly TabRecord[] = [
  { id: 'UPCOMING', path: 'upcoming', label: 'TAB#LBL#UPCOMING', permission: 'ENABLEUPCOMING', priority: 1 },
  { id: 'INPROCESS', path: 'inprocess', label: 'TAB#LBL#INPROCESS', permission: 'ENABLEINPROCESS', priority: 2 },
  { id: 'COMPLETED', path: 'completed', label: 'TAB#LBL#COMPLETED', permission: 'ENABLECOMPLETED', priority: 3 },
  { id: 'CANCELLED', path: 'cancelled', label: 'TAB#LBL#CANCELLED', permission: 'ENABLECANCELLED', priority: 5 },
  { id: 'MISSED', path: 'missed', label: 'TAB#LBL#MISSED', permission: 'HIDEPASTAPPTFROMUPCOMINGTAB', priority: 4 },
];

export const PACKAGE_TABS: readonly TabRecord[] = [
  { id: 'UPCOMING', path: 'upcoming', label: 'PACKAGE#TAB#LBL#UPCOMING' },
  { id: 'COMPLETED', path: 'completed', label: 'PACKAGE#TAB#LBL#COMPLETED' },
  { id: 'CANCELLED', path: 'cancelled', label: 'PACKAGE#TAB#LBL#CANCELLED' },
];

/** A tab whose `display` is off stays in the row, drawn hidden. */
export const ADDITIONAL_SERVICE_TABS: readonly TabRecord[] = [
  { id: 'PACKAGESERVICE', path: 'packageservice', label: 'TAB#LBL#PACKAGESERVICE', display: true },
  { id: 'DRRECOMMENDSERVICE', path: 'drrecommendedservice', label: 'TAB#LBL#DRRECOMMENDSERVICE', display: true },
];

export const SERVICE_REQUEST_TABS: readonly TabRecord[] = [
  { id: 'ERREQUEST', path: 'errequest', label: 'SERVICEREQ#TAB#LBL#ERREQ' },
  { id: 'OPEN', path: 'open', label: 'SERVICEREQ#TAB#LBL#MYREQ' },
];

export const COMPLAINT_TABS: readonly TabRecord[] = [
  { id: 'COMPLAINTS', path: 'complaints', label: 'COMPLAINT#SUPPORT#TAB#LBL#COMPLAINTS' },
  { id: 'SUPPORT', path: 'support', label: 'COMPLAINT#SUPPORT#TAB#LBL#SUPPORT' },
];
