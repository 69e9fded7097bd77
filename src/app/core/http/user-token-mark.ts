import { HttpContext, HttpContextToken } from '@angular/common/http';

import type { RequestFlags } from './api-response.types';

/** Which credentials a request carries; never sent. "URL": the rules by address decide. */
export const CREDENTIAL_MARK = new HttpContextToken<'USER' | 'RECORDS' | 'URL'>(() => 'URL');

/** Options of a platform request that must carry the signed-in user's token. */
export function withUserToken(): { context: HttpContext } {
  return { context: new HttpContext().set(CREDENTIAL_MARK, 'USER') };
}

/** For a request that has no body to carry them. */
export const FLAGS = new HttpContextToken<RequestFlags>(() => ({}));

/** Options of a request to an address that the clinical-records server handed out, wherever that lies. */
export function asRecordsRequest(flags: RequestFlags = {}): { context: HttpContext } {
  return { context: new HttpContext().set(CREDENTIAL_MARK, 'RECORDS').set(FLAGS, flags) };
}
