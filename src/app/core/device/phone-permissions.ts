import { inject, Injectable } from '@angular/core';
import { AndroidPermissionsPort, type AndroidPermission } from '../platform/android-permissions';
import { ShellPort } from '../platform/shell';
import { PublicAddress } from './public-address';

/** Photos are chosen in a window of the system's own, for which it asks nothing. */
const ASKED_AT_START: readonly AndroidPermission[] = ['ACCESS_COARSE_LOCATION', 'POST_NOTIFICATIONS'];

@Injectable({ providedIn: 'root' })
export class PhonePermissions {
  private readonly port = inject(AndroidPermissionsPort);
  private readonly shell = inject(ShellPort);
  private readonly publicAddress = inject(PublicAddress);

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

  /** The usual permissions, whatever the answers. */
  initPhonePermissions(): void {
    if (this.shell.isAndroid()) void this.askAll();
    void this.publicAddress.getMyip();
  }

  /** One after another: Android drops a question that comes while another is open. */
  private async askAll(): Promise<void> {
    for (const name of ASKED_AT_START) await this.addPermission(name).catch(() => undefined);
  }
}
