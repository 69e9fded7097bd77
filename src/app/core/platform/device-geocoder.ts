import { inject, Injectable } from '@angular/core';
import type { Coordinates } from '../device/device.types';
import { ShellPort } from './shell';

export interface NativeAddress {
  /** The street. */
  thoroughfare: string;
}

/** The device's own reverse geocoder; browsers have none. */
@Injectable({ providedIn: 'root' })
export class DeviceGeocoderPort {
  private readonly shell = inject(ShellPort);

  /** In the device's language. Fails when the device knows nothing of the place. */
  async reverseGeocode(position: Coordinates, maxResults: number): Promise<NativeAddress[]> {
    if (!this.shell.isShell()) throw new Error('This device has no geocoder.');
    const { NativeGeocoder } = await import('@capgo/nativegeocoder');
    const { addresses } = await NativeGeocoder.reverseGeocode({
      latitude: position.lat,
      longitude: position.lng,
      useLocale: true,
      maxResults,
    });
    return addresses;
  }
}
