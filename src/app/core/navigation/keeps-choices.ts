import type { ActivatedRouteSnapshot } from '@angular/router';

/** Route data of a page that can repeat its own failed requests: whoever renews his session there stays. */
export const KEEPS_CHOICES = { keepsChoices: true };

export function keepsChoices({ data, firstChild }: ActivatedRouteSnapshot): boolean {
  return firstChild ? keepsChoices(firstChild) : !!data['keepsChoices'];
}
