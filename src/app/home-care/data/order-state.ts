import type { Tone } from '../../shared/widgets/status-badge.component';
import type { HomeCareTask } from './home-care.types';

/** The server's free text; "partially approved" holds "approved", and "approved" lacks "approval". */
export function stateOf({ status }: Pick<HomeCareTask, 'status'>) {
  const text = (status ?? '').toLowerCase();
  const has = (word: string) => text.includes(word);
  return {
    isEmpty: !text,
    isPending: has('approval'),
    isUnderApproval: has('under approval'),
    isApproved: has('approved'),
    isPartial: has('partial'),
    isRejected: has('rejected'),
    awaitsPayment: has('payment'),
  };
}

export function toneOf(task: Pick<HomeCareTask, 'status'>): Tone {
  const { isPartial, isApproved, isRejected, isPending, awaitsPayment } = stateOf(task);
  if (isPartial) return 'partial';
  if (isRejected) return 'danger';
  if (isApproved) return 'success';
  return isPending || awaitsPayment ? 'warning' : 'neutral';
}
