import { Injectable, inject } from '@angular/core';
import { BehaviorSubject, Subject } from 'rxjs';
import type { Observable } from 'rxjs';
import { SessionStore } from './session.store';
import type { DeepLinkPayload } from './session.types';

/** What pages tell each other about the signed-in person, and what waits until somebody has signed in. */
@Injectable({ providedIn: 'root' })
export class SessionEvents {
  private readonly refreshData = new BehaviorSubject<true | Record<string, never>>({});
  private readonly payerGroupUpdated = new Subject<true>();
  private readonly deepLinkPayload = new BehaviorSubject<DeepLinkPayload | Record<string, never>>({});
  private readonly profileUpdated = new Subject<void>();
  private flowAction: string | null = null;

  readonly refreshData$ = this.refreshData.asObservable();
  readonly payerGrpUpdated$ = this.payerGroupUpdated.asObservable();
  readonly userProfileUpdatedSub = this.profileUpdated.asObservable();
  readonly nameUpdated = inject(SessionStore).nameUpdated;
  readonly consentBehaviourSubject = inject(SessionStore).marketingConsent$;

  /** Subscribers of `refreshData$` load their data again. */
  initAction(): void {
    this.refreshData.next(true);
  }

  setPayerGrpSubject(): void {
    this.payerGroupUpdated.next(true);
  }

  userProfileUpdated(): void {
    this.profileUpdated.next();
  }

  /** Replays the latest payload; an empty record means that there is none. */
  getDeeplinkPayload(): Observable<DeepLinkPayload | Record<string, never>> {
    return this.deepLinkPayload.asObservable();
  }
  setDeeplinkPayload(payload: DeepLinkPayload | Record<string, never>): void {
    this.deepLinkPayload.next(payload);
  }

  /** What to do once somebody has signed in, such as "SIGN_IN". */
  getFlowAction(): string | null {
    return this.flowAction;
  }
  setFlowAction(action: string | null): void {
    this.flowAction = action;
  }
}
