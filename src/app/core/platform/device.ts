import { Injectable } from '@angular/core';
import type { DeviceRecord } from '../device/device.types';

export const DEVICE_ID_KEY = 'DEVICE_ID';

/** The servers' names of the systems, which the plug-in writes small. */
const SYSTEMS: Partial<Record<string, string>> = { android: 'Android', ios: 'iOS' };

@Injectable({ providedIn: 'root' })
export class DevicePort {
  async read(): Promise<DeviceRecord> {
    const { Device } = await import('@capacitor/device');
    const [info, id] = await Promise.all([Device.getInfo(), Device.getId().catch(() => null)]);
    return {
      model: info.model,
      platform: SYSTEMS[info.platform] ?? info.platform,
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
