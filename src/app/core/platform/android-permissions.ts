import { inject, Injectable } from '@angular/core';
import { ShellPort } from './shell';

export type AndroidPermission =
  'READ_MEDIA_IMAGES' | 'READ_MEDIA_VIDEO' | 'READ_EXTERNAL_STORAGE' | 'ACCESS_COARSE_LOCATION' | 'POST_NOTIFICATIONS';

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

const photos: Granting = async (ask) => {
  const { Camera } = await import('@capacitor/camera');
  const state = ask ? await Camera.requestPermissions({ permissions: ['photos'] }) : await Camera.checkPermissions();
  return state.photos === 'limited' ? 'granted' : state.photos;
};

const GRANTING: Record<AndroidPermission, Granting> = {
  READ_MEDIA_IMAGES: photos,
  READ_MEDIA_VIDEO: photos,
  READ_EXTERNAL_STORAGE: photos,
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
