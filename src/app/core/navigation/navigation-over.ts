import { NavigationCancel, NavigationEnd, NavigationError, NavigationSkipped, type Router } from '@angular/router';
import { type Observable, delay, filter } from 'rxjs';

const ENDS = [NavigationEnd, NavigationCancel, NavigationError, NavigationSkipped];

/** Each time when a navigation is over, wherever it has led; by then the router has none under way. */
export function navigationOver({ events }: Router): Observable<unknown> {
  return events.pipe(
    filter((event) => ENDS.some((end) => event instanceof end)),
    delay(0),
  );
}
