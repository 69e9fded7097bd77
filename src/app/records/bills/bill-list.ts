import { latestFirst } from '../../core/util/latest-first';
import type { PartsOf } from '../data/bills.service';
import type { Bill } from '../data/records.types';

/** Something of it is still to be paid. An amount that can't be read, such as "1,200.00", never counts as paid. */
export const isPending = ({ billOutStanding }: Bill): boolean => !(Number(billOutStanding ?? 0) <= 0);

/**
 * The latest first; bills of one date keep their order. Fails when none came and some are missing: then nobody knows
 * whether there are any.
 */
export function sortBills({ list, isWhole }: PartsOf<Bill>): PartsOf<Bill> {
  if (!list.length && !isWhole) throw new Error('No bills came.');
  return { list: latestFirst(list, ({ billDate }) => billDate), isWhole };
}
