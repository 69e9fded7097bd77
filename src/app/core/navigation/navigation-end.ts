import { NavigationCancel, NavigationEnd, NavigationError, NavigationSkipped, type Router } from '@angular/router';
import { type Observable, delay, filter, take } from 'rxjs';

const ENDS = [NavigationEnd, NavigationCancel, NavigationError, NavigationSkipped];

/** Yields once the next navigation is over, whether or not it has brought a page. */
export function nextNavigationEnd(router: Router): Observable<unknown> {
  return router.events.pipe(
    filter((event) => ENDS.some((end) => event instanceof end)),
    take(1),
    delay(0),
  );
}
