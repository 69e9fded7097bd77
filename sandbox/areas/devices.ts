import { whole, type SandboxApi } from '../api.ts';

/** Phones that use the app. */
export function devices(api: SandboxApi): void {
  api.publicPlatform('/security/registerdevice', ({ state, body }) => {
    const deviceUuid = String(body.uuid ?? '');
    state.devices.set(deviceUuid, { ...state.devices.get(deviceUuid), ...body, deviceUuid });
    return whole({ status: 'REGISTERED', updateInfo: [] });
  });

  api.platform('/persons/listDevices', ({ state, account }) =>
    [...state.devices.values()]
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
    if (state.devices.get(body.deviceUuid)?.personId === account.personId) state.devices.delete(body.deviceUuid);
  });
}
