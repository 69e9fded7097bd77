import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { SessionStore } from '../session/session.store';
import type { ApiResponse } from './api-response.types';
import { BackEnd } from './back-end';

/** Requests to the clinical-records server, whose address comes with the session. */
@Injectable({ providedIn: 'root' })
export class RecordsApi extends BackEnd {
  private readonly session = inject(SessionStore);

  /** `path` is area and operation: "schedules/getavailability". */
  protected address(path: string) {
    return { url: `${this.session.getRepoUrl()}api/${path}` };
  }

  post<T>(path: string, body: object): Observable<ApiResponse<T>> {
    return this.http.post<ApiResponse<T>>(`${this.session.getRepoUrl()}api/${path}`, body);
  }
}
