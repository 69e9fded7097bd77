import type { PERMISSION_KEYS, PERMISSION_VALUES, REFERRAL_KEYS } from './permission-rules';

type KeysOf<Table> = Table extends unknown ? keyof Table : never;

/** Every feature switch that the app may ask for. */
export type PermissionCode =
  | KeysOf<(typeof PERMISSION_KEYS)[keyof typeof PERMISSION_KEYS]>
  | keyof typeof PERMISSION_VALUES
  | keyof typeof REFERRAL_KEYS
  | FixedCode
  | UnsetCode;

/** `PermissionService` works out their values itself. */
type FixedCode =
  | 'CHECKAPPOINTMENTVALIDATION'
  | 'DEFPRACTSHARE'
  | 'DISABLEREFERONRESCHEDULE'
  | 'DOCDOWNLOAD'
  | 'DOCSHARE'
  | 'DOCUPLOAD'
  | 'ENABLEDEPOSITINDTLS'
  | 'ENABLEDEPOSITINVIEW'
  | 'ENABLEONLINEREGISTRATION'
  | 'ENABLETOKENBASEDLOGINONSUBSEQTIMEAPPOPEN'
  | 'EXTERNALINTERFACE'
  | 'GROUPFACILITYFORVC'
  | 'HASNOPACKAGECLASSIFICATION'
  | 'HASPACKAGECLASSIFICATION'
  | 'HIDEPACKAGEFILTER';

/** No setting switches it on. */
type UnsetCode = 'ENABLEVACCINESINDTLS';
