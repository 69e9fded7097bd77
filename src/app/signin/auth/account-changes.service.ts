import { Injectable, inject } from '@angular/core';
import { takeUntil, tap, type Observable } from 'rxjs';
import type { ApiResponse, RequestFlags } from '../../core/http/api-response.types';
import { PlatformApi } from '../../core/http/platform-api';
import { RecordsApi } from '../../core/http/records-api';
import { expects, type Expected } from '../../core/http/expects';
import { LanguageService } from '../../core/language/language.service';
import { PermissionService } from '../../core/permissions/permission.service';
import { SavedLoginStore } from '../../core/session/saved-login.store';
import { SessionStore } from '../../core/session/session.store';
import { SOURCE_APP } from '../../core/constants/codes';

/** The flags go to the external provider only. */
export interface PinChange extends Pick<RequestFlags, 'isBackgroundProcess' | 'isToastBlock'> {
  countryCode: string;
  mobile: string;
  oldPin: string;
  newPin: string;
}

type NewToken = { token?: string } | null | undefined;

const DONE = expects.whole(expects.success<NewToken>());

/** What a signed-in person does with the account. The session knows of a change before its reply is yielded. */
@Injectable({ providedIn: 'root' })
export class AccountChangesService {
  private readonly platform = inject(PlatformApi);
  private readonly records = inject(RecordsApi);
  private readonly session = inject(SessionStore);
  private readonly savedLogin = inject(SavedLoginStore);
  private readonly permission = inject(PermissionService);
  private readonly language = inject(LanguageService);

  updatePersonDetails(name: string, email: string): Observable<unknown> {
    const body = { email, personName: name, personId: this.session.getPersonId(), localeCode: 'en' };
    return this.change('/persons/updateProfile', body, expects.unread(), () =>
      this.session.updatePersonDetails(name, email),
    );
  }

  /** `txId` is that of the external provider's number check. */
  changeLoginId(countryCode: string, mobile: string, otp: string, txId?: string | null): Observable<unknown> {
    const personId = this.session.getPersonId();
    const body = { countryCode, mobile, otp, personId, localeCode: 'en', source: SOURCE_APP };
    const apply = () => this.session.updatePersonMobile(countryCode, mobile);
    return this.isExternal()
      ? this.change('/externalAuth/verifyUserMobile', { ...body, txId }, DONE, apply)
      : this.change('/security/changeloginid', body, expects.unread(), apply);
  }

  /** Saves the new PIN or password, and takes the new user token that the platform gives with it. */
  changePin({ countryCode, mobile, oldPin, newPin, ...flags }: PinChange): Observable<ApiResponse<NewToken>> {
    const save = () => this.savedLogin.updatePassword(newPin);
    if (this.isExternal()) {
      const body = { currentPassword: oldPin, newPassword: newPin, source: SOURCE_APP, ...flags };
      return this.change('/externalAuth/updatePassword', body, DONE, save);
    }
    const localeCode = this.language.getCurrentLanguage();
    const body = { countryCode, mobile, oldPin, newPin, localeCode, source: SOURCE_APP };
    return this.change('/persons/changepin', body, DONE, ({ data }) => {
      save();
      if (data?.token) this.savedLogin.updateApiToken(data.token);
    });
  }

  /** Signs in at the kiosk that shows `key`. */
  scanQrToLogin(form: { key: string; mobile: string; countryCode: string }): Observable<unknown> {
    return this.records.ask('security/scanQr', form, expects.unread());
  }

  private isExternal(): boolean {
    return !!this.permission.canViewOption('EXTERNALINTERFACE');
  }

  /** Ends without a reply at sign-out: a late one would leave half a login on the device. */
  private change<T>(path: string, body: object, expected: Expected<T>, apply: (reply: T) => void): Observable<T> {
    return this.platform.ask(path, body, expected).pipe(takeUntil(this.session.sessionCleared$), tap(apply));
  }
}
