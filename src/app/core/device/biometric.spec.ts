import { TestBed } from '@angular/core/testing';
import { firstValueFrom, of } from 'rxjs';
import { BrowserDevice } from '../platform/browser-device';
import { AppStorageService } from '../storage/app-storage.service';
import { Biometric } from './biometric';

function setUp(answer: true | string) {
  const stored = new Map<string, string>();
  const plain = new Map<string, unknown>();
  const storage = {
    getFromAppStorage: (key: string) => of(stored.get(key) ?? null),
    setToAppStorage: async (key: string, text: string) => !!stored.set(key, text),
    setToLocalStorage: (key: string, value: unknown) => plain.set(key, value),
  };
  TestBed.configureTestingModule({ providers: [{ provide: AppStorageService, useValue: storage }] });
  const device = TestBed.inject(BrowserDevice);
  device.biometric = 'fingerprint';
  device.biometricAnswer = answer;
  return { biometric: TestBed.inject(Biometric), stored, plain, device };
}

describe('biometric sign-in', () => {
  it('turns on with the first passed prompt, so that the start asks, and off with the next', async () => {
    const { biometric, stored, plain } = setUp(true);
    expect(await biometric.toggleBiometricStatus()).toBe(true);
    expect(plain.get('BIOMETRICENABLEDORNOT')).toBe(true);
    expect(stored.get('BIOMETRICAUTH')).toBe('{"enable":true}');
    expect(await biometric.toggleBiometricStatus()).toBe(true);
    expect(stored.get('BIOMETRICAUTH')).toBe('{"enable":false}');
  });

  it('stays as it is when the user cancels, and says so in our spelling', async () => {
    const { biometric, stored } = setUp('Request canceled: canceled');
    expect(await biometric.toggleBiometricStatus()).toBe(false);
    expect(stored.size).toBe(0);
    await expect(firstValueFrom(biometric.getDefaultBiometricAuth())).rejects.toBe('Request cancelled: canceled');
    expect(await biometric.getDefaultBiometricAuthAsync()).toBe(false);
  });

  it('offers nothing on a device without a sensor', async () => {
    const { biometric, device } = setUp(true);
    device.biometric = false;
    expect(await biometric.checkIfPhoneHasBiometric()).toBe(false);
    expect(await firstValueFrom(biometric.getBiometricType(), { defaultValue: 'nothing' })).toBe('nothing');
    expect(await biometric.toggleBiometricStatus()).toBe(false);
  });

  it('can be turned off, but not on, on a phone that has lost its lock', async () => {
    const { biometric, stored, device } = setUp(true);
    await biometric.toggleBiometricStatus();
    device.biometric = false;
    expect(await biometric.toggleBiometricStatus()).toBe(true);
    expect(await biometric.toggleBiometricStatus()).toBe(false);
    expect(stored.get('BIOMETRICAUTH')).toBe('{"enable":false}');
  });
});
