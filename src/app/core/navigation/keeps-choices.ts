import type { ActivatedRouteSnapshot } from '@angular/router';

/** Route data of a page that can repeat its own failed requests: whoever renews his session there stays. */
export const KEEPS_CHOICES = { keepsChoices: true };
/** The same for a page that is filled in, or a sheet above it: no failure leads away from it. */
export const KEEPS_ANSWERS = { ...KEEPS_CHOICES, keepsAnswers: true };

export type Keeps = Partial<typeof KEEPS_ANSWERS>;

export function whatIsKept({ data, firstChild }: ActivatedRouteSnapshot): Keeps {
  return firstChild ? whatIsKept(firstChild) : data;
}
