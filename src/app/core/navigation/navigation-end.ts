import { NavigationCancel, NavigationEnd, NavigationError, NavigationSkipped, type Router } from '@angular/router';
import { type Observable, delay, filter, take } from 'rxjs';

const ENDS = [NavigationEnd, NavigationCancel, NavigationError, NavigationSkipped];

/** Whenever a navigation is over, whether or not it has brought a page. */
export function navigationEnds({ events }: Router): Observable<unknown> {
  return events.pipe(filter((event) => ENDS.some((end) => event instanceof end)));
}

/** Once, when the router has none under way any more. */
export function nextNavigationEnd(router: Router): Observable<unknown> {
  return navigationEnds(router).pipe(take(1), delay(0));
}
