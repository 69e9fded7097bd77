import { Injectable, inject } from '@angular/core';
import { tap, type Observable } from 'rxjs';
import type { ApiResponse } from '../../core/http/api-response.types';
import { PlatformApi } from '../../core/http/platform-api';
import { RecordsApi } from '../../core/http/records-api';
import { expects } from '../../core/http/expects';
import { LanguageService } from '../../core/language/language.service';
import { SavedLoginStore } from '../../core/session/saved-login.store';
import { SessionStore } from '../../core/session/session.store';
import { SOURCE_APP } from '../../core/constants/codes';

export interface PinChange {
  countryCode: string;
  mobile: string;
  oldPin: string;
  newPin: string;
}

/** What a signed-in person does with the account. The session knows of a change before its reply is yielded. */
@Injectable({ providedIn: 'root' })
export class AccountChangesService {
  private readonly platform = inject(PlatformApi);
  private readonly records = inject(RecordsApi);
  private readonly session = inject(SessionStore);
  private readonly savedLogin = inject(SavedLoginStore);
  private readonly language = inject(LanguageService);

  updatePersonDetails(name: string, email: string): Observable<ApiResponse<unknown>> {
    const body = { email, personName: name, personId: this.session.getPersonId(), localeCode: 'en' };
    return this.change('/persons/updateProfile', body, () => this.session.updatePersonDetails(name, email));
  }

  changeLoginId(countryCode: string, mobile: string, otp: string): Observable<ApiResponse<unknown>> {
    const personId = this.session.getPersonId();
    const body = { countryCode, mobile, otp, personId, localeCode: 'en', source: SOURCE_APP };
    return this.change('/security/changeloginid', body, () => this.session.updatePersonMobile(countryCode, mobile));
  }

  /** The reply's `token` is the new user token, which the caller stores. */
  changePin({ countryCode, mobile, oldPin, newPin }: PinChange): Observable<ApiResponse<{ token?: string }>> {
    const localeCode = this.language.getCurrentLanguage();
    const body = { countryCode, mobile, oldPin, newPin, localeCode, source: SOURCE_APP };
    return this.change('/persons/changepin', body, () => this.savedLogin.updatePassword(newPin));
  }

  /** Signs in at the kiosk that shows `key`. */
  scanQrToLogin(form: { key: string; mobile: string; countryCode: string }): Observable<ApiResponse<unknown>> {
    return this.records.ask('security/scanQr', form, expects.whole(expects.success()));
  }

  private change<T>(path: string, body: object, apply: () => void): Observable<ApiResponse<T>> {
    return this.platform.ask(path, body, expects.whole(expects.success<T>())).pipe(tap(apply));
  }
}
