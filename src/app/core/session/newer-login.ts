import { Injectable, inject } from '@angular/core';
import { firstValueFrom, from, timeout } from 'rxjs';
import { FORGET_MS } from '../constants/timings';
import { AppWindowPort } from '../platform/app-window';
import { SecureStorePort } from '../platform/secure-store';
import { ShellPort } from '../platform/shell';
import { AppStorageService } from '../storage/app-storage.service';
import { SAVED_LOGIN } from '../storage/storage-keys';
import { SessionStore } from './session.store';

/**
 * What the start has read of the saved login may be out of date in a browser: another tab saves a new password or number
 * without a word. The old one would be refused, and both tabs signed out.
 */
@Injectable({ providedIn: 'root' })
export class NewerLogin {
  private readonly secure = inject(SecureStorePort);
  private readonly storage = inject(AppStorageService);
  private readonly session = inject(SessionStore);
  private readonly shell = inject(ShellPort);
  private readonly appWindow = inject(AppWindowPort);

  /** Resolves to false if the login is somebody else's by now: the app then begins again, with theirs. */
  async take(): Promise<boolean> {
    // A phone has one page alone.
    if (this.shell.isShell()) return true;
    const reading = firstValueFrom(from(this.secure.readAll()).pipe(timeout(FORGET_MS)));
    const saved = await reading.catch(() => new Map<string, string>());
    const [owner, personId] = [saved.get('USER_ID'), this.session.getPersonId()];
    if (!owner || !personId) return true;
    if (owner !== personId) {
      this.appWindow.restart();
      return false;
    }
    for (const key of [...SAVED_LOGIN, 'LOGIN_PHONE', 'LOGIN_COUNTRYCODE'] as const) {
      const text = saved.get(key);
      if (text) void this.storage.setToAppStorage(key, text);
    }
    return true;
  }
}
