import { getMoment } from '../../core/util/dates';
import type { Status } from '../../shared/widgets/status-badge.component';

// All that the complaint screens show. No server stands behind them, and their texts are English in every language.

export interface Complaint {
  status: ComplaintStatus;
  category: string;
  type: string;
  subject: string;
  insurer: string;
  created: string;
  description: string;
  response: string;
}

export type ComplaintStatus = 'COM' | 'UR';

export const STATUSES: Readonly<Record<ComplaintStatus, Status>> = {
  COM: { label: 'Completed', tone: 'success' },
  UR: { label: 'Under review', tone: 'warning' },
};

const ago = (days: number, hour: number, minute: number) =>
  getMoment().locale('en').subtract(days, 'days').set({ hour, minute }).format('DD-MMM-YY hh:mm A');

/** By the tab under which they stand. */
export const COMPLAINTS: Readonly<Record<string, readonly Complaint[]>> = {
  complaints: [
    {
      status: 'UR',
      category: 'Payment delay',
      type: 'Payer',
      subject: 'Refund of a physiotherapy bill',
      insurer: 'Rimal Mutual',
      created: ago(3, 10, 15),
      description: 'The refund was approved four weeks ago and has not arrived yet.',
      response: 'We have asked the insurer and will answer within five working days.',
    },
    {
      status: 'COM',
      category: 'Grievance',
      type: 'Provider',
      subject: 'Long wait at the reception',
      insurer: 'Rimal Mutual',
      created: ago(26, 16, 40),
      description: 'I waited for more than an hour, although my appointment was confirmed.',
      response: 'We are sorry. The clinic now has a second desk in the afternoon.',
    },
  ],
  support: [
    {
      status: 'COM',
      category: 'Policy',
      type: 'Payer',
      subject: 'A new insurance card',
      insurer: 'Sahel Cover',
      created: ago(12, 9, 5),
      description: 'My card is lost. Please send me another one.',
      response: 'A new card is on its way. Until it arrives, the policy number is enough at the reception.',
    },
  ],
};
