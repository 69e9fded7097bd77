import { type PartsOf, whatIsKnown } from '../../core/requests/joined-reads';
import { latestFirst } from '../../core/util/latest-first';
import type { Bill } from '../data/records.types';

/** Something of it is still to be paid. An amount that can't be read, such as "1,200.00", never counts as paid. */
export const isPending = ({ billOutStanding }: Bill): boolean => !(Number(billOutStanding ?? 0) <= 0);

/** The latest first; bills of one date keep their order. See `whatIsKnown`. */
export function sortBills({ list, ...rest }: PartsOf<Bill>): PartsOf<Bill>[] {
  return whatIsKnown({ ...rest, list: latestFirst(list, ({ billDate }) => billDate) });
}
