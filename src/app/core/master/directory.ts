import type { Facility } from './master.types';

/** "EMR" is for emergencies, "ECONSULT" for questions. */
export type NumberType = 'EMR' | 'ECONSULT';

export function numberOf(wanted: NumberType, clinic: Facility | undefined): string | undefined {
  return clinic?.directory?.findLast(({ type }) => type === wanted)?.number;
}
