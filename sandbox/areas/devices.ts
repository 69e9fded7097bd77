import { whole, type SandboxApi } from '../api.ts';
import { statePart, type Fields } from '../state.ts';

/** By device id; `personId` is there once somebody has signed in on it. */
export const knownDevices = statePart(() => new Map<string, Fields & { deviceUuid: string; personId?: string }>());

/** Phones that use the app. */
export function devices(api: SandboxApi): void {
  api.publicPlatform('/security/registerdevice', ({ state, body }) => {
    const deviceUuid = String(body.uuid ?? '');
    knownDevices(state).set(deviceUuid, { ...knownDevices(state).get(deviceUuid), ...body, deviceUuid });
    return whole({ status: 'REGISTERED', updateInfo: [] });
  });

  api.platform('/persons/listDevices', ({ state, account }) =>
    [...knownDevices(state).values()]
      .filter(({ personId }) => personId === account.personId)
      .map((device) => ({
        device_uuid: device.deviceUuid,
        manufacturer: device['manufacturer'],
        platform: device['platform'],
        platform_version: device['version'],
        authorized_dttm: device['signedInAt'],
        logged_date_time: device['signedInAt'],
      })),
  );

  api.platform('/persons/removeDevices', ({ state, body, account }) => {
    if (knownDevices(state).get(body.deviceUuid)?.personId === account.personId)
      knownDevices(state).delete(body.deviceUuid);
  });
}
