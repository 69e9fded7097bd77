import type { ResultBand } from '../model/form.types';

/**
 * The band in which a score lies, of several the last. A bound that is missing, empty or 0 is open, but from 0 to 0 lies
 * just the 0.
 */
export function findBand(bands: readonly ResultBand[] | undefined, score: number): ResultBand | undefined {
  return bands
    ?.filter(({ from, to }) => {
      if (from === 0 && to === 0) return score === 0;
      return (from || to) && (!from || Number(from) <= score) && (!to || score <= Number(to));
    })
    .at(-1);
}

export const bandText = (band: ResultBand | undefined): string => band?.name || band?.value || '';
