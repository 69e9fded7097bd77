import { HttpContext, HttpContextToken } from '@angular/common/http';

/** Which credentials a request carries; never sent. "URL": the rules by address decide. */
export const CREDENTIAL_MARK = new HttpContextToken<'USER' | 'RECORDS' | 'URL'>(() => 'URL');

/** Options of a platform request that must carry the signed-in user's token. */
export function withUserToken(): { context: HttpContext } {
  return { context: new HttpContext().set(CREDENTIAL_MARK, 'USER') };
}

/** Options of a request to an address that the clinical-records server handed out, wherever that lies. */
export function asRecordsRequest(): { context: HttpContext } {
  return { context: new HttpContext().set(CREDENTIAL_MARK, 'RECORDS') };
}
