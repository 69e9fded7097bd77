export interface CounterRange {
  step: number;
  min: number;
  max: number;
}

/** To the multiple below; the result may pass the lower bound. Nothing at or below it. */
export function stepDown(from: number, { step, min }: CounterRange): number | null {
  return from <= min ? null : from - (from % step || step);
}

/** To the multiple above, at most the upper bound. Nothing at or above it. */
export function stepUp(from: number, { step, max }: CounterRange): number | null {
  return from >= max ? null : Math.min(from + step - (from % step), max);
}
