import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { environment } from '../environment';
import type { ApiResponse } from './api-response.types';
import { BackEnd } from './back-end';
import { withUserToken } from './user-token-mark';

/** Requests to the platform API with the signed-in user's token. */
@Injectable({ providedIn: 'root' })
export class PlatformApi extends BackEnd {
  protected address(path: string) {
    return { url: environment.API_URL + path, ...withUserToken() };
  }

  get<T>(path: string): Observable<ApiResponse<T>> {
    return this.http.get<ApiResponse<T>>(environment.API_URL + path, withUserToken());
  }

  post<T>(path: string, body: object): Observable<ApiResponse<T>> {
    return this.http.post<ApiResponse<T>>(environment.API_URL + path, body, withUserToken());
  }
}

/** Requests to the platform API that come before a sign-in. */
@Injectable({ providedIn: 'root' })
export class PublicApi extends BackEnd {
  protected address(path: string) {
    return { url: environment.API_URL + path };
  }
}
