/** A package that the demo's family has bought. */
export interface BoughtPackage {
  uhid: string;
  packageCode: string;
  facilityId: string;
  modeOfService: 'CLINIC' | 'HOMECARE';
  daysAgo: number;
  time: string;
  /** Services that have been used, by their codes: how many days ago, and when. */
  used?: Record<string, [daysAgo: number, time: string]>;
  isComplete?: true;
  cancelledDaysAgo?: number;
}

const AT_THE_LABORATORY: [number, string] = [9, '08:30'];

export const BOUGHT_PACKAGES: BoughtPackage[] = [
  {
    uhid: 'PG-118203',
    packageCode: 'FULLCHECK',
    facilityId: '10',
    modeOfService: 'CLINIC',
    daysAgo: 14,
    time: '19:20',
    used: { CBC: AT_THE_LABORATORY, FBS: AT_THE_LABORATORY, LIPID: AT_THE_LABORATORY },
  },
  {
    uhid: 'PG-204817',
    packageCode: 'WOMANCHECK',
    facilityId: '10',
    modeOfService: 'CLINIC',
    daysAgo: 120,
    time: '11:05',
    used: { WOMAN: [112, '10:00'], MAMMO: [98, '09:30'], FERR: [98, '10:30'] },
    isComplete: true,
  },
  {
    uhid: 'PG-204818',
    packageCode: 'BLOODPANEL',
    facilityId: '10',
    modeOfService: 'HOMECARE',
    daysAgo: 61,
    time: '08:45',
    cancelledDaysAgo: 58,
  },
];
