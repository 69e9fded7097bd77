import { Injectable, inject } from '@angular/core';
import { map, of, takeUntil, tap, type Observable } from 'rxjs';
import { DeviceInfoService } from '../device/device-info.service';
import type { ApiResponse } from '../http/api-response.types';
import { withEmptyError } from '../http/empty-error';
import { isRefused } from '../http/failure';
import { PlatformApi } from '../http/platform-api';
import { expects } from '../http/expects';
import { LanguageService } from '../language/language.service';
import { SessionStore } from '../session/session.store';

export interface NotificationPreferences {
  notifications?: { sms?: unknown; email?: unknown; [field: string]: unknown };
}

/** How the person wants to be told, and in which language. */
@Injectable({ providedIn: 'root' })
export class PreferencesService {
  private readonly api = inject(PlatformApi);
  private readonly session = inject(SessionStore);
  private readonly language = inject(LanguageService);
  private readonly deviceInfo = inject(DeviceInfoService);

  private held: ApiResponse<NotificationPreferences> | null = null;

  constructor() {
    this.language.languageApplied$.subscribe((code) => {
      if (this.session.getIsLoggedIn()) this.setLocaleasUserPreference(code);
    });
    // The next person's language change must not carry this person's choices.
    this.session.sessionCleared$.subscribe(() => (this.held = null));
  }

  getPreferences(): Observable<ApiResponse<NotificationPreferences>> {
    const body = { deviceUuid: this.session.getPersonId(), isBackgroundProcess: true };
    return this.api
      .ask('/persons/getPreferences', body, expects.whole(expects.success<NotificationPreferences>()))
      .pipe(withEmptyError());
  }

  setPreferences(body: object, background?: unknown): Observable<ApiResponse> {
    const sent = background ? { ...body, isBackgroundProcess: true } : body;
    return this.api.ask('/persons/setPreferences', sent, expects.whole(expects.success()));
  }

  getUserPreferences(): ApiResponse<NotificationPreferences> | null {
    return this.held;
  }
  /** Also tells the server the current language. */
  setUserPreferences(reply: ApiResponse<NotificationPreferences>): void {
    this.held = reply;
    if (this.language.hasLanguage()) this.setLocaleasUserPreference(this.language.getCurrentLanguage());
  }

  /** Asks only when home has not got them. */
  heldOrAsked(): Observable<NotificationPreferences> {
    const reply = this.held ? of(this.held) : this.getPreferences().pipe(takeUntil(this.session.sessionCleared$));
    return reply.pipe(map((held) => (this.held = held).data ?? {}));
  }

  /** Sends the choices with all else that the held record has. It keeps them too, unless the server refuses. */
  saveAlerts(choices: { sms: boolean; email: boolean }): Observable<unknown> {
    const before = this.held;
    const notifications = {
      ...before?.data?.notifications,
      ...choices,
      userLocale: this.language.getCurrentLanguage(),
      consentInfo: this.session.getMarketingConsent(),
    };
    const preferences = { ...before?.data, notifications };
    this.held = { status: 'SUCCESS', data: preferences };
    return this.setPreferences({ personId: this.session.getPersonId(), preferences }).pipe(
      takeUntil(this.session.sessionCleared$),
      tap({ error: (failure: unknown) => isRefused(failure) && (this.held = before) }),
    );
  }

  /** The result is nobody's concern. */
  setLocaleasUserPreference(code: string): void {
    const { sms, email } = this.held?.data?.notifications ?? {};
    const notifications = {
      userLocale: code,
      sms,
      email,
      deviceInfo: this.deviceInfo.generateDeviceInfo(),
      consentInfo: this.session.getMarketingConsent(),
    };
    const body = { personId: this.session.getPersonId(), preferences: { notifications } };
    this.setPreferences(body, true).subscribe({ error: () => undefined });
  }
}
