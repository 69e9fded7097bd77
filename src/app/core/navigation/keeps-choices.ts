import type { ActivatedRouteSnapshot } from '@angular/router';

/** Route data of a page that can repeat its own failed requests: whoever renews his session there stays. */
export const KEEPS_CHOICES = { keepsChoices: true };
/** The same for a page that is filled in, or a sheet above it: no failure leads away from it. */
export const KEEPS_ANSWERS = { ...KEEPS_CHOICES, keepsAnswers: true };

export function keepsChoices(route: ActivatedRouteSnapshot): boolean {
  return !!dataOfPage(route)['keepsChoices'];
}

export function keepsAnswers(route: ActivatedRouteSnapshot): boolean {
  return !!dataOfPage(route)['keepsAnswers'];
}

function dataOfPage({ data, firstChild }: ActivatedRouteSnapshot): ActivatedRouteSnapshot['data'] {
  return firstChild ? dataOfPage(firstChild) : data;
}
