/** Which identity documents a registration asks for, by nationality type: citizen, resident, visitor. */
export interface CitizenshipControl {
  readonly controlCodes: readonly string[];
  readonly YNV: 'Y' | 'N' | 'V';
  readonly mandatory: 'citizen' | 'nonCitizen' | 'visitor';
}
export const CITIZENSHIP_CONTROLS: Readonly<Record<'N' | 'IN' | 'V', CitizenshipControl>> = {
  N: { controlCodes: ['A', 'N', 'N_IN', 'N_V'], YNV: 'Y', mandatory: 'citizen' },
  IN: { controlCodes: ['A', 'IN', 'N_IN', 'IN_V'], YNV: 'N', mandatory: 'nonCitizen' },
  V: { controlCodes: ['A', 'V', 'N_V', 'IN_V'], YNV: 'V', mandatory: 'visitor' },
};

/** Applied in order, each to all occurrences: a link's path can't carry "#". */
export const REPORT_ID_DECODE_RULES: readonly { readonly from: string; readonly to: string }[] = [
  { from: '__', to: '#' },
];

export const PACKAGE_WORKFLOWS = {
  ORDERSET: ['DESCRIPTION', 'PATIENT', 'PRECONSULTATION', 'MODEOFSERVICE'],
  PACKAGE: ['DESCRIPTION', 'PATIENT', 'PRECONSULTATION', 'MODEOFSERVICE'],
  ORDERSETCLINIC: ['FACILITY', 'SLOT'],
  ORDERSETHOMECARE: ['HOMECARE', 'CONSULTATION', 'FACILITY', 'SLOT'],
  PACKAGECLINIC: ['FACILITY', 'SLOT'],
  PACKAGEHOMECARE: ['HOMECARE'],
} as const satisfies Record<string, readonly string[]>;
export type PackageWorkflow = keyof typeof PACKAGE_WORKFLOWS;

export type FilterSelection = 'key' | 'range' | 'in' | 'nin' | 'compare' | 'child';
export interface PackageFilterOption {
  key?: string;
  label: string;
  icon?: string;
  filter?: string[];
  range?: { min: number; max: number };
  selection: FilterSelection;
  selected: boolean;
}
export interface PackageFilterGroup {
  type: string;
  label: string;
  enable: boolean;
  order: number;
  selection: FilterSelection;
  /** The package's value that the group tests; a range tests two. */
  attribute: string | { minAttribute: string; maxAttribute: string };
  hideInModal?: boolean;
  showInFilterRow?: boolean;
  options: PackageFilterOption[];
}
/** A list marks its choices in its own deep copy. */
export const PACKAGE_FILTERS: readonly PackageFilterGroup[] = [
  {
    type: 'gender',
    label: 'HEALTHPACK#FILTER#TITLE#GENDER',
    enable: true,
    order: 3,
    selection: 'in',
    attribute: 'gender',
    options: [
      { key: 'M', filter: ['A', 'M'], label: 'HEALTHPACK#FILTER#GENDER#MALE', selection: 'key', selected: false },
      { key: 'F', filter: ['A', 'F'], label: 'HEALTHPACK#FILTER#GENDER#FEMALE', selection: 'key', selected: false },
    ],
  },
  {
    type: 'age',
    label: 'HEALTHPACK#FILTER#TITLE#AGE',
    enable: true,
    order: 4,
    selection: 'range',
    attribute: { minAttribute: 'minAge', maxAttribute: 'maxAge' },
    options: [
      { range: { min: 0, max: 40 }, label: 'HEALTHPACK#FILTER#AGE#LESS40', selection: 'range', selected: false },
      { range: { min: 41, max: 120 }, label: 'HEALTHPACK#FILTER#AGE#MORE40', selection: 'range', selected: false },
    ],
  },
  {
    type: 'classification',
    label: 'HEALTHPACK#FILTER#TITLE#CLASSIFICATION',
    enable: true,
    order: 0,
    selection: 'child',
    attribute: 'packageClassification',
    hideInModal: true,
    options: [
      {
        key: 'WELLNESS',
        filter: ['PROMO'],
        label: 'HEALTHPACK#FILTER#CLASSIFICATION#WELLNESS',
        selection: 'nin',
        selected: false,
      },
      {
        key: 'PROMO',
        filter: ['PROMO'],
        label: 'HEALTHPACK#FILTER#CLASSIFICATION#PROMO',
        selection: 'in',
        selected: false,
      },
    ],
  },
];
