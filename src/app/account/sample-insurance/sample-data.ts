import { getMoment } from '../../core/util/dates';
import type { Status } from '../../shared/widgets/status-badge.component';

// All that the sample screens show. No server stands behind them, and their texts are English in every language.

export type Fact = readonly [label: string, value: string];
export type RequestKind = 'eligibility' | 'pre-authorization' | 'claims';

export interface SampleRequest {
  insurer: string;
  member: string;
  status: Status;
  facts: Fact[];
  /** Some requests have none. */
  details?: RequestDetails;
}

export interface RequestDetails {
  /** Names the details in an address. */
  type: string;
  heading: string;
  facts: Fact[];
  rejection?: string;
  attachments?: string[];
  /** The last one is the amount to pay. */
  amounts?: Fact[];
  history?: Fact[];
}

const DATE = 'DD-MMM-YY';
const DATE_TIME = `${DATE} hh:mm A`;
const today = () => getMoment().locale('en').startOf('day');
const day = (daysAgo: number) => today().subtract(daysAgo, 'days').format(DATE);
const time = (daysAgo: number, hour: number, minute: number) =>
  today().subtract(daysAgo, 'days').set({ hour, minute }).format(DATE_TIME);

const success = (label: string): Status => ({ label, tone: 'success' });
const warning = (label: string): Status => ({ label, tone: 'warning' });
const danger = (label: string): Status => ({ label, tone: 'danger' });

const NORA = 'Nora Al-Harbi';
const YOUSEF = 'Yousef Al-Harbi';
const INSURER = 'Rimal Mutual';
const PROVIDER = 'Voran Palm Gate';
const PLAN_NAME = 'Family Gold';
const POLICY_ID = 'RM-204871';
const LOGO = './assets/icon/insurance/sample-dunes.svg';
/** In days before today. */
const PLAN_START = 120;
const PLAN_END = PLAN_START - 364;

const policyFacts = (id: string, end: number, members: string[]): Fact[] => [
  ['Policy ID:', id],
  ['Effective till:', day(end)],
  ['Coverd For', members.join(', ')],
];

export const SAMPLE_POLICIES = [
  {
    insurer: INSURER,
    plan: PLAN_NAME,
    logo: LOGO,
    isExpired: false,
    status: success('Active'),
    facts: policyFacts(POLICY_ID, PLAN_END, [NORA, YOUSEF]),
  },
  {
    insurer: 'Sahel Cover',
    plan: 'Care Plus',
    logo: './assets/icon/insurance/sample-waves.svg',
    isExpired: true,
    status: danger('Expired'),
    facts: policyFacts('SC-118250', PLAN_START + 1, [NORA]),
  },
];

export const PLAN = {
  logo: LOGO,
  status: success('Active'),
  facts: [
    ['Insurance company:', INSURER],
    ['Policy name:', PLAN_NAME],
    ['Policy ID:', POLICY_ID],
    ['Type:', 'Family'],
    ['Effective from:', time(PLAN_START, 0, 0)],
    ['Effective till:', time(PLAN_END, 23, 59)],
  ] as Fact[],
  sections: [
    {
      title: 'Policy benefits',
      text: 'Consultations, tests and prescribed medicines are covered at 80%, hospital stays in full. Dental care is covered up to SAR 2,000 a year, and glasses up to SAR 400.',
    },
    {
      title: 'General exclusions',
      text: 'Cosmetic treatment, food supplements, alternative medicine and planned treatment abroad are not covered.',
    },
    {
      title: 'Covered members',
      facts: [
        ['Covered for:', `${NORA} (2)`],
        ['Sum insured', 'SAR 500,000'],
      ],
    },
  ] as { title: string; text?: string; facts?: Fact[] }[],
};

function eligibility(
  member: string,
  status: Status,
  [speciality, service]: [string, string],
  daysAgo: number,
  details: Omit<RequestDetails, 'facts'>,
): SampleRequest {
  const created = time(daysAgo, 9, 40);
  const facts: Fact[] = [
    ['Member:', member],
    ['Insurance company:', INSURER],
    ['Provider:', PROVIDER],
    ['Speciality:', speciality],
    ['Created:', created],
    ['Service:', service],
    ['Effective from:', day(daysAgo)],
  ];
  return {
    insurer: INSURER,
    member,
    status,
    facts: [
      ['Service:', service],
      ['Created:', created],
    ],
    details: { ...details, facts },
  };
}

function authorization(member: string, status: Status, service: string, created: string): SampleRequest {
  const facts: Fact[] = [
    ['Created:', created],
    ['Provider:', PROVIDER],
    ['Authorization type:', 'Pre-Authorize'],
    ['Service:', service],
    ['Member:', member],
  ];
  return { insurer: INSURER, member, status, facts };
}

function claim(member: string, status: Status, type: string, service: string, created: string): SampleRequest {
  const facts: Fact[] = [
    ['Created:', created],
    ['Provider:', PROVIDER],
    ['Claim type:', type],
    ['Service:', service],
  ];
  return { insurer: INSURER, member, status, facts };
}

const amounts = (total: string, approved: string, payable: string): Fact[] => [
  ['Total bill amount:', `SAR ${total}`],
  ['Approved bill amount:', `SAR ${approved}`],
  ['Payable amount:', `SAR ${payable}`],
];

export const REQUESTS: Record<RequestKind, SampleRequest[]> = {
  eligibility: [
    eligibility(NORA, success('Eligible'), ['Family medicine', 'Consultation'], 6, {
      type: 'eligible',
      heading: 'Plan details',
    }),
    eligibility(YOUSEF, warning('Under review'), ['Paediatrics', 'Allergy test'], 1, {
      type: 'review',
      heading: 'Request details',
    }),
    eligibility(NORA, danger('Not eligible'), ['Dentistry', 'Teeth whitening'], 21, {
      type: 'not-eligible',
      heading: 'Request details',
      rejection: 'The plan does not cover cosmetic treatment.',
    }),
  ],
  'pre-authorization': [
    {
      ...authorization(NORA, success('Approved'), 'MRI of the knee', time(12, 11, 15)),
      details: {
        type: 'approved',
        heading: 'Plan details',
        facts: [
          ['Member:', NORA],
          ['Insurance company:', INSURER],
          ['Authorization type:', 'Pre-Authorize'],
          ['Provider:', PROVIDER],
          ['Created:', time(12, 11, 15)],
          ['Service:', 'MRI of the knee'],
          ['Effective from:', day(11)],
        ],
        amounts: amounts('1,800.00', '1,440.00', '360.00'),
      },
    },
    authorization(YOUSEF, warning('Under Review'), 'Tonsil surgery', time(2, 16, 5)),
  ],
  claims: [
    {
      ...claim(NORA, success('Paid'), 'Reimbursement', 'Physiotherapy', time(40, 10, 20)),
      details: {
        type: 'paid',
        heading: 'Plan details',
        facts: [
          ['Member:', NORA],
          ['Insurance company:', INSURER],
          ['Provider:', PROVIDER],
          ['Claim type:', 'Reimbursement'],
          ['Service:', 'Physiotherapy'],
          ['Service start date:', day(56)],
          ['Service end date:', day(42)],
        ],
        attachments: ['Invoice.pdf', 'Medical report.pdf'],
        amounts: amounts('900.00', '720.00', '180.00'),
        history: [
          ['Submitted:', time(40, 10, 20)],
          ['Under review:', time(39, 8, 45)],
          ['Approved:', time(35, 14, 10)],
          ['Paid:', time(32, 9, 30)],
        ],
      },
    },
    claim(YOUSEF, warning('Under review'), 'Cashless', 'Emergency visit', time(4, 21, 50)),
    claim(NORA, danger('Rejected'), 'Reimbursement', 'Food supplements', time(60, 13, 25)),
  ],
};

/** The drop-downs of a new eligibility request. */
export const REQUEST_CHOICES = [
  { label: 'Member', choices: [NORA, YOUSEF] },
  { label: 'Insurance company', choices: [INSURER] },
  { label: 'Speciality', choices: ['Family medicine'] },
  { label: 'Service', choices: ['Consultation'] },
  { label: 'Provider', choices: [PROVIDER] },
];
