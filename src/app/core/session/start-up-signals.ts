import { Injectable } from '@angular/core';
import { BehaviorSubject, Subject } from 'rxjs';

/** What the parts of the start-up tell each other and the first pages. Each stream replays its latest value but `masterUpdated$`. */
@Injectable({ providedIn: 'root' })
export class StartUpSignals {
  /** [master data is at hand, it came from the cache because the server gave no answer] */
  readonly appDataLoadedSubject = new BehaviorSubject<[loaded: boolean, offline: boolean]>([false, false]);
  /** The start-up sign-in decision is made; not: somebody is signed in. */
  readonly appSignedInSubject = new BehaviorSubject(false);
  /** The patient's own facilities and their practitioners have been fetched anew. */
  readonly masterUpdated$ = new Subject<void>();
  /** A maintenance or content-error notice was closed with a result. */
  readonly maintenanceCloseObject = new BehaviorSubject(false);
  /** The app started from a saved login; the home dashboard starts its tour on it. */
  readonly appBiometricBasedNavigateAppTourSubject = new BehaviorSubject(false);
  readonly canRefreshNotificationCenter = new BehaviorSubject(false);

  setUnauthorized(): void {
    this.appSignedInSubject.next(false);
  }
}
