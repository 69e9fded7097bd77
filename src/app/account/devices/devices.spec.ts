import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';

import { failureToast } from '../../../testing/failure-toast';
import { server } from '../../../testing/server';
import { drawn, signedIn } from '../../../testing/signed-in';
import { UNFRIENDLY } from '../../../testing/unfriendly';
import { DeviceInfoService } from '../../core/device/device-info.service';
import { BarcodeScannerPort } from '../../core/platform/barcode-scanner';
import { MyDevicesPage } from './my-devices.page';
import { QrPagePage } from './qr-page.page';

describe('the devices', () => {
  const DEVICES = [{ device_uuid: 'own' }, { device_uuid: 'other' }];

  function open() {
    const { toasts } = signedIn();
    vi.spyOn(TestBed.inject(DeviceInfoService), 'getDeviceInfo').mockReturnValue({ uuid: 'own' } as never);
    const { find } = drawn(MyDevicesPage);
    return { toasts, find, buttons: () => find('li ion-button') };
  }

  it('are listed also without the envelope; only the other one can be removed, once', async () => {
    const { toasts, find, buttons } = open();
    await server.answerWhole('/listDevices', DEVICES);
    const [remove, ...others] = await buttons();
    expect(others).toEqual([]);
    const earlierFailure = failureToast();
    remove.click();
    remove.click();
    expect(await server.answer('/removeDevices', null)).toEqual({ deviceUuid: 'other' });
    await server.answer('/listDevices', DEVICES.slice(0, 1));
    expect([(await find('li')).length, toasts]).toEqual([1, ['MY-DEVICES#MESSAGE#SUCCESS#REMOVED']]);
    expect(earlierFailure.isConnected).toBe(false);
  });

  it('tell only what is known of them', async () => {
    const { find } = open();
    await server.answer('/listDevices', [{ device_uuid: 'other', platform: 'iOS' }]);
    expect((await find('li'))[0].textContent.trim()).toBe('iOS');
  });

  it.each(UNFRIENDLY.filter(({ name }) => name !== '[]'))('are not called none after $name', async ({ give }) => {
    const { find } = open();
    await give('/listDevices');
    expect(await find('[role=alert]')).toHaveLength(1);
  });

  it.each(UNFRIENDLY)('tell once of $name to a removal, and are read again if in doubt', async ({ give, end }) => {
    const { toasts, find, buttons } = open();
    await server.answer('/listDevices', DEVICES);
    (await buttons())[0].click();
    await give('/removeDevices');
    if (end !== 'refused') await server.answer('/listDevices', DEVICES);
    expect(await find('li')).toHaveLength(2);
    expect(toasts).toEqual([expect.not.stringContaining('REMOVED')]);
    server.expectIdle();
  });

  it('call a device that has gone without an answer removed', async () => {
    const { toasts, find, buttons } = open();
    await server.answer('/listDevices', DEVICES);
    (await buttons())[0].click();
    await server.fail('/removeDevices', null, 0);
    for (let read = 0; read < 2; read++) await server.answer('/listDevices', DEVICES.slice(0, 1));
    expect([(await find('li')).length, toasts]).toEqual([1, ['MY-DEVICES#MESSAGE#SUCCESS#REMOVED']]);
  });
});

describe('the kiosk sign-in', () => {
  async function open(read: () => Promise<string>) {
    const [scan, navigateBack] = [vi.fn(read), vi.fn()];
    const { toasts } = signedIn(
      [],
      [
        { provide: BarcodeScannerPort, useValue: { scan } },
        { provide: NavController, useValue: { navigateBack } },
      ],
    );
    const { page, find } = drawn(QrPagePage);
    const [button] = await find('ion-button');
    page.ionViewDidEnter();
    const outcome = async () => {
      await find('h1');
      return { hasLeft: navigateBack.mock.calls.length > 0, messages: toasts.length };
    };
    return { page, button, scan, outcome };
  }

  it('sends the text as it was read, once, and leaves, without the failure of an earlier try', async () => {
    const failure = failureToast();
    const { button, outcome } = await open(async () => ' K/1 ');
    button.click();
    expect(await server.answer('/scanQr', null)).toEqual({ key: ' K/1 ', mobile: '500000001', countryCode: '966' });
    expect(await outcome()).toEqual({ hasLeft: true, messages: 0 });
    expect(failure.isConnected).toBe(false);
  });

  it.each([
    ['a cancel', async () => '', 0],
    ['a camera that is refused', () => Promise.reject(new Error('denied')), 1],
  ])('sends nothing after %s, and can scan again', async (_, read, messages) => {
    const { button, scan, outcome } = await open(read);
    expect(await outcome()).toEqual({ hasLeft: false, messages });
    server.expectIdle();
    button.click();
    expect(scan).toHaveBeenCalledTimes(2);
  });

  it.each(UNFRIENDLY)('stays after $name, with one message', async ({ give }) => {
    const { outcome } = await open(async () => 'K');
    await give('/scanQr');
    expect(await outcome()).toEqual({ hasLeft: false, messages: 1 });
  });

  it('closes no other page when the answer comes after it was left', async () => {
    const { page, outcome } = await open(async () => 'K');
    await outcome();
    page.ionViewWillLeave();
    await server.answer('/scanQr', null);
    expect(await outcome()).toEqual({ hasLeft: false, messages: 0 });
  });
});
