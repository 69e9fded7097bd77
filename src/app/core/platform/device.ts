import { Injectable } from '@angular/core';
import type { DeviceRecord } from '../device/device.types';

export const DEVICE_ID_KEY = 'DEVICE_ID';

@Injectable({ providedIn: 'root' })
export class DevicePort {
  async read(): Promise<DeviceRecord> {
    const { Device } = await import('@capacitor/device');
    const [info, id] = await Promise.all([Device.getInfo(), Device.getId().catch(() => null)]);
    return {
      model: info.model,
      platform: info.platform,
      uuid: id?.identifier || this.ownId(),
      version: info.osVersion,
      manufacturer: info.manufacturer,
      isVirtual: info.isVirtual,
      webViewVersion: info.webViewVersion,
    };
  }

  /** Such as "ar-SA". */
  languageTag(): string | undefined {
    return navigator.language || undefined;
  }

  /** Made once and kept: devices without an id of their own must not pass for one another. */
  private ownId(): string {
    try {
      const kept = localStorage.getItem(DEVICE_ID_KEY) ?? crypto.randomUUID();
      localStorage.setItem(DEVICE_ID_KEY, kept);
      return kept;
    } catch {
      return crypto.randomUUID();
    }
  }
}
