import { getMoment } from '../../../core/util/dates';

// All that the layout for requests and complaints shows. No server stands behind it, and what isn't a label stays English.

export interface ServiceCase {
  /** Home care, a disability service, a complaint or medication. */
  serType: 'HCS' | 'DS' | 'COM' | 'MED';
  createdOn: string;
  /** For whom. */
  createdTo: string;
  status?: string;
  updatedOn?: string;
  group?: ServiceCaseStage[];
}

/** Registered, sent for verification or approved. */
export interface ServiceCaseStage {
  type: 'REG' | 'VER' | 'APPR';
  label: string;
  createdOn: string;
  open?: boolean;
  /** Of a registration: the fields of `HOMECARE_REQUEST_DETAIL_TEMPLATES`. */
  [field: string]: string | boolean | undefined;
}

export const CASE_TITLES: Readonly<Record<ServiceCase['serType'], string>> = {
  HCS: 'MYSERVICEDTL#HEADER#TITLE#HOMECARE',
  DS: 'MYSERVICEDTL#HEADER#TITLE#DISABILITY',
  COM: 'MYSERVICEDTL#HEADER#TITLE#COMPLAINT',
  MED: 'MYSERVICEDTL#HEADER#TITLE#MEDICATIONS',
};

const PATIENT = 'Sample Patient';

const at = (daysAgo: number, hour: number, minute: number): string =>
  getMoment().startOf('day').subtract(daysAgo, 'days').set({ hour, minute }).format('YYYY-MM-DD HH:mm');

export const sampleCases = (): ServiceCase[] => [
  {
    serType: 'HCS',
    createdOn: at(6, 9, 30),
    createdTo: PATIENT,
    status: 'Approved',
    updatedOn: at(2, 14, 5),
    group: [
      {
        type: 'REG',
        label: 'Registered',
        createdOn: at(6, 9, 30),
        patientName: PATIENT,
        patientUhid: 'SAMPLE-01',
        serviceRequired: 'Nurse visit',
        requestedBy: 'Patient',
        serviceDate: at(-3, 10, 0),
        serviceTime: at(-3, 10, 0),
        address: 'Home',
        addressLine: '1 Sample Street',
        city: 'Riyadh',
        state: 'Riyadh Region',
        pincode: '00000',
      },
      { type: 'VER', label: 'Sent for verification', createdOn: at(4, 11, 20) },
      { type: 'APPR', label: 'Approved', createdOn: at(2, 14, 5) },
    ],
  },
  { serType: 'DS', createdOn: at(12, 16, 45), createdTo: PATIENT },
  { serType: 'COM', createdOn: at(25, 8, 10), createdTo: PATIENT, updatedOn: at(20, 9, 0) },
  { serType: 'MED', createdOn: at(48, 19, 25), createdTo: PATIENT },
];
