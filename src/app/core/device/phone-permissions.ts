import { inject, Injectable } from '@angular/core';
import { AndroidPermissionsPort, type AndroidPermission } from '../platform/android-permissions';
import { ShellPort } from '../platform/shell';
import { Toasts } from '../ui/toasts';
import { DeviceInfoService } from './device-info.service';
import { PublicAddress } from './public-address';

const ASKED_AT_START: readonly AndroidPermission[] = [
  'ACCESS_COARSE_LOCATION',
  'POST_NOTIFICATIONS',
  'READ_MEDIA_IMAGES',
  'READ_MEDIA_VIDEO',
];

@Injectable({ providedIn: 'root' })
export class PhonePermissions {
  private readonly port = inject(AndroidPermissionsPort);
  private readonly shell = inject(ShellPort);
  private readonly device = inject(DeviceInfoService);
  private readonly publicAddress = inject(PublicAddress);
  private readonly toasts = inject(Toasts);

  /** True when granted. Fails with "NOPERMISSION" when the user refused, with false when the system gave no answer. */
  async addPermission(name: AndroidPermission): Promise<true> {
    let granted: boolean;
    try {
      granted = (await this.port.check(name)) || (await this.port.request(name));
    } catch {
      throw false;
    }
    if (!granted) throw 'NOPERMISSION';
    return true;
  }

  /** What pictures and downloads need; a refusal is told to the user, and the answer is false. */
  async addMediaPermission(): Promise<boolean> {
    const version = Number(this.device.getDeviceInfo()?.version);
    try {
      return await this.addPermission(version >= 13 ? 'READ_MEDIA_IMAGES' : 'READ_EXTERNAL_STORAGE');
    } catch (reason) {
      const refused = reason === 'NOPERMISSION';
      void this.toasts.presentToast(refused ? 'Permission denied' : 'Error getting download permission...');
      return false;
    }
  }

  /** The usual permissions, all asked for at once, whatever the answers. */
  initPhonePermissions(): void {
    if (this.shell.isAndroid()) {
      for (const name of ASKED_AT_START) void this.addPermission(name).catch(() => undefined);
    }
    void this.publicAddress.getMyip();
  }
}
