import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ShellPort } from '../core/platform/shell';
import type { SsoCredentials } from '../core/session/session.types';
import { AppStorageService } from '../core/storage/app-storage.service';

/** What a sibling app of the same provider keeps in the storage that the two share. */
interface SharedLoginRecord {
  username?: string;
  password?: string;
  firstName?: string;
  isLoggedIn?: string;
  user_token?: SsoCredentials;
}

export interface AppGroupInfo {
  username?: string;
  password?: string;
  personName?: string;
  ssocredentials?: SsoCredentials;
  /** The sibling app's user is signed in there. */
  enableAppGroupView: boolean;
}

@Injectable({ providedIn: 'root' })
export class SiblingApp {
  private readonly shell = inject(ShellPort);
  private readonly storage = inject(AppStorageService);

  /** The sibling app's user; only iOS lets two apps share storage. */
  async checkAppGroupData(): Promise<AppGroupInfo | undefined> {
    if (!this.shell.isIOS()) return undefined;
    try {
      const text = await firstValueFrom(this.storage.getFromAppGroupStorage('username'));
      const record = text ? (JSON.parse(text) as SharedLoginRecord | null) : null;
      return record ? appGroupInfo(record) : undefined;
    } catch {
      // Not the error itself: its text can quote the password.
      console.warn('The record of the sibling app could not be read');
      return undefined;
    }
  }
}

function appGroupInfo({ username, password, firstName, isLoggedIn, user_token }: SharedLoginRecord): AppGroupInfo {
  return {
    username,
    password,
    personName: firstName,
    ...(user_token && { ssocredentials: user_token }),
    enableAppGroupView: isLoggedIn === 'true',
  };
}
