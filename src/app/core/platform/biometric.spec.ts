import { TestBed } from '@angular/core/testing';
import type { CheckBiometryResult } from '@aparajita/capacitor-biometric-auth';

import { BiometricPort } from './biometric';
import { ShellPort } from './shell';

describe('the sensor of a phone', () => {
  let found: object;

  class Phone extends BiometricPort {
    protected override check = async () => found as CheckBiometryResult;
  }

  // The prompt also takes the phone's code, so whoever has one can always be asked.
  it.each([
    ['ready', '', true, 'face', true],
    ['locked until the code is given', 'biometryLockout', true, 'face', true],
    ['without a face or finger', 'biometryNotEnrolled', true, false, true],
    ['refused to the app, or broken', 'biometryNotAvailable', true, false, true],
    ['on a phone without any lock', 'passcodeNotSet', false, false, false],
  ])('%s', async (_state, code, deviceIsSecure, offered, asks) => {
    found = { isAvailable: !code, code, deviceIsSecure, biometryType: 2 };
    TestBed.configureTestingModule({ providers: [{ provide: ShellPort, useValue: { isShell: () => true } }] });
    const phone = TestBed.runInInjectionContext(() => new Phone());
    expect([await phone.isAvailable(), await phone.canAsk()]).toEqual([offered, asks]);
  });
});
