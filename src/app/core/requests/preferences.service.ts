import { Injectable, inject } from '@angular/core';
import { Subject, filter, map, merge, of, switchMap, takeUntil, tap, type Observable } from 'rxjs';
import { DeviceInfoService } from '../device/device-info.service';
import type { ApiResponse } from '../http/api-response.types';
import { orNothing, withEmptyError } from '../http/empty-error';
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
  private readonly saving = new Subject<void>();

  constructor() {
    this.language.languageApplied$.subscribe((code) => {
      if (this.session.getIsLoggedIn()) this.setLocaleasUserPreference(code);
    });
    // The next person's language change must not carry this person's choices.
    this.session.sessionCleared$.subscribe(() => (this.held = null));
  }

  /** Ends without a reply when that would be out of date: after a save, or a sign-out. */
  getPreferences(): Observable<ApiResponse<NotificationPreferences>> {
    const body = { deviceUuid: this.session.getPersonId(), isBackgroundProcess: true };
    return this.api
      .ask('/persons/getPreferences', body, expects.whole(expects.recordOrNone<NotificationPreferences>()))
      .pipe(withEmptyError(), takeUntil(merge(this.saving, this.session.sessionCleared$)));
  }

  setPreferences(body: object, background?: unknown): Observable<unknown> {
    const sent = background ? { ...body, isBackgroundProcess: true } : body;
    return this.api.ask('/persons/setPreferences', sent, expects.unread());
  }

  /** Also tells the server the current language. */
  setUserPreferences(reply: ApiResponse<NotificationPreferences>): void {
    this.held = reply;
    if (this.language.hasLanguage()) this.setLocaleasUserPreference(this.language.getCurrentLanguage());
  }

  /** Asks only when home has not got them. */
  heldOrAsked(): Observable<NotificationPreferences> {
    const reply = this.held ? of(this.held) : this.getPreferences();
    return reply.pipe(map((held) => (this.held = held).data ?? {}));
  }

  /** Sends the choices with all else that the held record has. It keeps them too, unless the server refuses. */
  saveAlerts(choices: { sms: boolean; email: boolean }): Observable<unknown> {
    this.saving.next();
    const before = this.held;
    const notifications = {
      ...before?.data?.notifications,
      ...this.notifications(this.language.getCurrentLanguage(), choices),
    };
    const preferences = { ...before?.data, notifications };
    const saved = (this.held = { status: 'SUCCESS', data: preferences });
    return this.setPreferences({ personId: this.session.getPersonId(), preferences }).pipe(
      takeUntil(this.session.sessionCleared$),
      // A later save may have begun meanwhile.
      tap({ error: (failure: unknown) => isRefused(failure) && this.held === saved && (this.held = before) }),
    );
  }

  /** A server may replace the record, so nothing goes out while the alerts are unknown. */
  setLocaleasUserPreference(code: string): void {
    this.heldOrAsked()
      .pipe(
        // Another language may have been chosen while they were asked for.
        filter(() => code === this.language.getCurrentLanguage()),
        switchMap(({ notifications }) => this.setPreferences(this.localeBody(code, notifications), true)),
        orNothing(),
      )
      .subscribe();
  }

  private localeBody(userLocale: string, alerts: NotificationPreferences['notifications']): object {
    const notifications = this.notifications(userLocale, alerts);
    return { personId: this.session.getPersonId(), preferences: { notifications } };
  }

  /** This device is the one to be told: the held record may name the person's other one. */
  private notifications(userLocale: string, alerts: NotificationPreferences['notifications']) {
    return {
      userLocale,
      sms: alerts?.sms,
      email: alerts?.email,
      deviceInfo: this.deviceInfo.generateDeviceInfo(),
      consentInfo: this.session.getMarketingConsent(),
    };
  }
}
