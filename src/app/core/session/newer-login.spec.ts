import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { provideMemoryStore } from '../../../testing/memory-store';
import { AppWindowPort } from '../platform/app-window';
import { SecureStorePort } from '../platform/secure-store';
import { AppStorageService } from '../storage/app-storage.service';
import { NewerLogin } from './newer-login';
import { SessionStore } from './session.store';

describe('a login that another tab has saved', () => {
  it.each([
    ['is taken', { USER_ID: 'P1', LOGIN_PIN: '4321', LOGIN_PHONE: '500000009' }, ['4321', '500000009'], true],
    ['leaves what was there if it has been forgotten', { USER_ID: 'P1' }, ['1234', '500000001'], true],
    ["is not taken if it is somebody else's", { USER_ID: 'P2', LOGIN_PIN: '9' }, ['1234', '500000001'], false],
  ])('%s', async (_case, saved, expected, isOwn) => {
    TestBed.configureTestingModule({ providers: [provideMemoryStore()] });
    const restart = vi.spyOn(TestBed.inject(AppWindowPort), 'restart').mockReturnValue();
    const [session, storage] = [TestBed.inject(SessionStore), TestBed.inject(AppStorageService)];
    session.setUserData({ personId: 'P1' }, { mobile: '500000001', countryCode: '966', pin: '1234' }, false);
    vi.spyOn(TestBed.inject(SecureStorePort), 'readAll').mockResolvedValue(new Map(Object.entries(saved)));

    expect(await TestBed.inject(NewerLogin).take()).toBe(isOwn);
    const keys = ['LOGIN_PIN', 'LOGIN_PHONE'] as const;
    expect(await Promise.all(keys.map((key) => firstValueFrom(storage.getFromAppStorage(key))))).toEqual(expected);
    expect(restart).toHaveBeenCalledTimes(isOwn ? 0 : 1);
  });
});
