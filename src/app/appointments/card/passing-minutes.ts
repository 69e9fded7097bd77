import { Injectable, NgZone, inject } from '@angular/core';
import { NEVER, Observable, defer, merge, repeat, share, startWith, switchMap, timer } from 'rxjs';

import { AppWindowPort } from '../../core/platform/app-window';

const MINUTE_MS = 60_000;

/** Follows the clock for as long as the app is in front. Angular doesn't hear of it, so a minute by itself draws nothing. */
@Injectable({ providedIn: 'root' })
export class PassingMinutes {
  private readonly appWindow = inject(AppWindowPort);
  private readonly zone = inject(NgZone);

  /** Yields with each new minute. */
  readonly passed$ = new Observable<unknown>((watcher) =>
    this.zone.runOutsideAngular(() => {
      const minutes = defer(() => timer(MINUTE_MS - (Date.now() % MINUTE_MS))).pipe(repeat());
      return merge(this.appWindow.resumed$, this.appWindow.paused$)
        .pipe(
          startWith(null),
          switchMap(() => (document.visibilityState === 'visible' ? minutes : NEVER)),
        )
        .subscribe(watcher);
    }),
  ).pipe(share());
}
