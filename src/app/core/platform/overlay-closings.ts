import { type Observable, delay, fromEvent, merge } from 'rxjs';

/** Yields whenever a sheet or a loader has gone. Each says that it closes a moment before. */
export function overlayClosings(): Observable<unknown> {
  return merge(fromEvent(document, 'ionModalDidDismiss'), fromEvent(document, 'ionLoadingDidDismiss')).pipe(delay(0));
}
