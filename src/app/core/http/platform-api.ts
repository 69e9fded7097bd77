import { Injectable } from '@angular/core';
import { environment } from '../environment';
import { BackEnd } from './back-end';
import { withUserToken } from './user-token-mark';

/** Requests to the platform API with the signed-in user's token. */
@Injectable({ providedIn: 'root' })
export class PlatformApi extends BackEnd {
  protected address(path: string) {
    return { url: environment.API_URL + path, ...withUserToken() };
  }
}

/** Requests to the platform API that come before a sign-in. */
@Injectable({ providedIn: 'root' })
export class PublicApi extends BackEnd {
  protected address(path: string) {
    return { url: environment.API_URL + path };
  }
}
