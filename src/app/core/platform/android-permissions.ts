import { inject, Injectable } from '@angular/core';
import { ShellPort } from './shell';

export type AndroidPermission = 'ACCESS_COARSE_LOCATION' | 'POST_NOTIFICATIONS';

type Granting = (ask: boolean) => Promise<string>;

/** Android's runtime permissions. Where the system has none, the facilities ask by themselves, so all count as granted. */
@Injectable({ providedIn: 'root' })
export class AndroidPermissionsPort {
  private readonly shell = inject(ShellPort);

  check(name: AndroidPermission): Promise<boolean> {
    return this.state(name, false);
  }

  /** Shows the system's dialog unless the user has answered for good. */
  request(name: AndroidPermission): Promise<boolean> {
    return this.state(name, true);
  }

  private async state(name: AndroidPermission, ask: boolean): Promise<boolean> {
    if (!this.shell.isAndroid()) return true;
    return (await GRANTING[name](ask)) === 'granted';
  }
}

const GRANTING: Record<AndroidPermission, Granting> = {
  async ACCESS_COARSE_LOCATION(ask) {
    const { Geolocation } = await import('@capacitor/geolocation');
    // With the exact place, which would else be a second question.
    const state = ask
      ? await Geolocation.requestPermissions({ permissions: ['location'] })
      : await Geolocation.checkPermissions();
    return state.coarseLocation;
  },
  async POST_NOTIFICATIONS(ask) {
    const { PushNotifications } = await import('@capacitor/push-notifications');
    return (ask ? await PushNotifications.requestPermissions() : await PushNotifications.checkPermissions()).receive;
  },
};
