import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import type { ApiResponse } from '../../core/http/api-response.types';
import { PlatformApi } from '../../core/http/platform-api';
import { RecordsApi } from '../../core/http/records-api';
import { inTime } from '../../core/http/reply';

/** Posts to either back end, and fails when no answer comes. */
@Injectable({ providedIn: 'root' })
export class TimedRequests {
  private readonly platformApi = inject(PlatformApi);
  private readonly recordsApi = inject(RecordsApi);

  platform<T>(path: string, body: object): Observable<ApiResponse<T>> {
    return this.platformApi.post<T>(path, body).pipe(inTime());
  }

  records<T>(path: string, body: object): Observable<ApiResponse<T>> {
    return this.recordsApi.post<T>(path, body).pipe(inTime());
  }
}
