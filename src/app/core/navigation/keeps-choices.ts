import type { ActivatedRouteSnapshot } from '@angular/router';

/** Route data of a page on which the patient chooses what it will send: no failure leads away from it. */
export const KEEPS_CHOICES = { keepsChoices: true };
/** The same for a page that is filled in: each opening of its address is a form of its own, above the others. */
export const KEEPS_ANSWERS = { ...KEEPS_CHOICES, keepsAnswers: true };

export type Keeps = Partial<typeof KEEPS_ANSWERS>;

export function whatIsKept({ data, firstChild }: ActivatedRouteSnapshot): Keeps {
  return firstChild ? whatIsKept(firstChild) : data;
}
