import { HttpContext } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { environment } from '../environment';
import { SessionStore } from '../session/session.store';
import { BackEnd } from './back-end';
import { FLAGS, withUserToken } from './user-token-mark';

/** Requests to the platform API with the signed-in user's token. */
@Injectable({ providedIn: 'root' })
export class PlatformApi extends BackEnd {
  protected address(path: string) {
    return { url: environment.API_URL + path, ...withUserToken() };
  }
}

/** Requests to the platform API that come before a sign-in. A 401 is a refusal then, not the end of a session. */
@Injectable({ providedIn: 'root' })
export class PublicApi extends BackEnd {
  private readonly session = inject(SessionStore);

  protected address(path: string) {
    const skipSecurity = !this.session.getStorage('USER_TOKEN');
    return { url: environment.API_URL + path, context: new HttpContext().set(FLAGS, { skipSecurity }) };
  }
}
