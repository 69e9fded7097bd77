import { Injectable, inject } from '@angular/core';
import { SessionStore } from '../session/session.store';
import { BackEnd } from './back-end';

/** Requests to the clinical-records server, whose address comes with the session. */
@Injectable({ providedIn: 'root' })
export class RecordsApi extends BackEnd {
  private readonly session = inject(SessionStore);

  /** A path is area and operation: "schedules/getavailability". */
  protected address(path: string) {
    return { url: `${this.session.getRepoUrl()}api/${path}` };
  }
}
