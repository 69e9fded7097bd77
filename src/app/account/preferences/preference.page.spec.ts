import { TestBed } from '@angular/core/testing';

import { server } from '../../../testing/server';
import { drawn, signedIn } from '../../../testing/signed-in';
import { REFUSAL_TEXT, UNFRIENDLY } from '../../../testing/unfriendly';
import { BrowserDevice } from '../../core/platform/browser-device';
import { AppStorageService } from '../../core/storage/app-storage.service';
import { PreferencesService } from '../../core/requests/preferences.service';
import { PreferencePage } from './preference.page';

/** The held record names the person's other one. */
const THIS_DEVICE = expect.objectContaining({ source: 'ZU_APP' }) as object;
const HELD = { theme: 'dark', notifications: { sms: true, email: true, deviceInfo: { uuid: 'D' } } };

function open() {
  const { page, find } = drawn(PreferencePage);
  const switches = () => find('[role=switch]');
  const states = async () => (await switches()).map((row) => row.getAttribute('aria-checked'));
  return { leave: () => page.ionViewDidLeave(), switches, states };
}

function hold(): void {
  TestBed.inject(PreferencesService).setUserPreferences({ status: 'SUCCESS', data: HELD });
}

describe('the alert preferences', () => {
  it("go out once on leaving, with the record's other fields and for this device, and show so next time", async () => {
    signedIn();
    hold();
    const { leave, switches } = open();
    (await switches())[1].click();
    server.expectIdle();
    leave();

    expect(await server.answer('/setPreferences', null)).toEqual({
      personId: 'P1',
      preferences: {
        ...HELD,
        notifications: { email: true, sms: false, userLocale: 'en', consentInfo: false, deviceInfo: THIS_DEVICE },
      },
    });
    expect(await open().states()).toEqual(['true', 'false']);
  });

  it('go out as soon as the app is left, and then only if they were changed again', async () => {
    signedIn();
    hold();
    const { leave, switches } = open();
    vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
    const leaveApp = () => document.dispatchEvent(new Event('visibilitychange'));
    leaveApp();
    server.expectIdle();
    (await switches())[0].click();
    leaveApp();
    expect(await server.answer('/setPreferences', null)).toMatchObject({
      preferences: { notifications: { email: false, sms: true } },
    });
    leave();
    server.expectIdle();
  });

  it('are asked for when none are held, and nothing is saved before they are there', async () => {
    signedIn();
    const { leave, states } = open();
    expect(await states()).toEqual([]);
    leave();
    await server.answer('/getPreferences', HELD);
    server.expectIdle();
    expect(await states()).toEqual(['true', 'true']);
  });

  it('are off where the server writes "N"', async () => {
    signedIn();
    const { states } = open();
    await server.answer('/getPreferences', { notifications: { sms: 'N', email: 'N' } });
    expect(await states()).toEqual(['false', 'false']);
  });

  it.each(UNFRIENDLY)('are saved after $name only when a switch was touched', async ({ give }) => {
    signedIn();
    const { leave, switches } = open();
    await give('/getPreferences');
    leave();
    server.expectIdle();

    (await switches())[0].click();
    leave();
    expect(await server.answer('/setPreferences', null)).toMatchObject({
      preferences: { notifications: { email: true, sms: false } },
    });
  });

  it('are not saved after sign-out', () => {
    const { signOut } = signedIn();
    hold();
    const { leave } = open();
    signOut();
    leave();
    server.expectIdle();
  });

  it.each(UNFRIENDLY)('tell of $name to the save, and a refused choice is not kept', async ({ give, end }) => {
    const { toasts } = signedIn();
    hold();
    const { leave, switches } = open();
    (await switches())[0].click();
    leave();
    await give('/setPreferences');

    expect(toasts).toEqual([end === 'refused' ? REFUSAL_TEXT : expect.stringContaining('Something went wrong')]);
    const next = open();
    expect((await next.states())[0]).toBe(String(end === 'refused'));
    next.leave();
    if (end === 'refused') return server.expectIdle();
    // It may not have arrived.
    await server.answer('/setPreferences', null);
  });
});

describe('the biometric switch', () => {
  function openWith(type: string | false, codes = ['CANVERIFYTHROUBHBIOMETRIC']) {
    signedIn(codes);
    hold();
    TestBed.inject(BrowserDevice).biometric = type;
    return open();
  }

  it.each([
    ['face', undefined, 'Face id'],
    ['biometric', undefined, 'Biometric'],
    ['fingerprint', undefined, 'Touch id'],
    [false, undefined, undefined],
    ['face', [], undefined],
  ] as [string | false, string[] | undefined, string | undefined][])(
    'of the kind %s with the permissions %j reads %s',
    async (type, codes, text) => {
      expect((await openWith(type, codes).switches())[2]?.textContent.trim()).toBe(text);
    },
  );

  it('can still be turned off on a phone that has lost its sensor', async () => {
    signedIn(['CANVERIFYTHROUBHBIOMETRIC']);
    hold();
    await TestBed.inject(AppStorageService).setToAppStorage('BIOMETRICAUTH', '{"enable":true}');
    const { switches, states } = open();
    expect((await states())[2]).toBe('true');
    (await switches())[2].click();
    await vi.waitFor(async () => expect((await states())[2]).toBe('false'));
  });

  it('moves only when the prompt is passed, and once for a double tap', async () => {
    const { switches, states } = openWith('face');
    const row = (await switches())[2];
    const device = TestBed.inject(BrowserDevice);
    device.biometricAnswer = 'canceled';
    row.click();
    expect((await states())[2]).toBe('false');

    device.biometricAnswer = true;
    row.click();
    await states();
    row.click();
    await vi.waitFor(async () => expect((await states())[2]).toBe('true'));
    expect((await open().states())[2]).toBe('true');
  });
});
