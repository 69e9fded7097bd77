import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { BehaviorSubject, NEVER, map, timer } from 'rxjs';
import { ANSWER_MS } from '../core/constants/timings';
import { ErrorNotice } from '../core/notices/error-notice';
import { LanguageService } from '../core/language/language.service';
import { MasterDataState } from '../core/master/master-data.state';
import { SplashPort } from '../core/platform/splash';
import { AppStorageService } from '../core/storage/app-storage.service';
import { PageStack } from '../core/navigation/page-stack';
import { QuickActionService } from '../core/device/quick-action.service';
import { StartUpGate } from './start-up-gate';
import { StartUpSignals } from '../core/session/start-up-signals';

type Condition = 'data' | 'sign-in' | 'storage' | 'language';

describe('start of the pages', () => {
  const show = vi.fn();
  const present = vi.fn();
  const hide = vi.fn();
  const isSeen = signal(false);
  let signals: StartUpSignals;
  let fulfil: Record<Condition, () => void>;

  beforeEach(() => {
    vi.useFakeTimers();
    for (const mock of [show, present, hide]) mock.mockReset();
    isSeen.set(false);
    present.mockResolvedValue({ closed: new Promise(() => {}) });
    const secureStorageObject = new BehaviorSubject(false);
    TestBed.configureTestingModule({
      providers: [
        { provide: AppStorageService, useValue: { secureStorageObject, setToAppStorage: vi.fn() } },
        { provide: PageStack, useValue: { show, isSeen, startRoute: () => false, isRebuilding: () => false } },
        { provide: QuickActionService, useValue: { setQuickActionOptions: vi.fn() } },
        { provide: ErrorNotice, useValue: { present } },
        { provide: SplashPort, useValue: { hide: vi.fn(), hideLottieAnimation: hide } },
      ],
    });
    signals = TestBed.inject(StartUpSignals);
    fulfil = {
      data: () => signals.appDataLoadedSubject.next([true, false]),
      'sign-in': () => signals.appSignedInSubject.next(true),
      storage: () => secureStorageObject.next(true),
      language: () => TestBed.inject(LanguageService).setCurrentLang({ localeCode: 'en', rtl: 'false' }),
    };
    TestBed.inject(StartUpGate).listen();
  });

  const pass = async (milliseconds = 0) => {
    await vi.advanceTimersByTimeAsync(milliseconds);
    TestBed.tick();
    await vi.advanceTimersByTimeAsync(0);
  };

  it.each<Condition[]>([
    ['data', 'storage', 'language', 'sign-in'],
    ['sign-in', 'language', 'storage', 'data'],
    ['data', 'sign-in', 'language', 'storage'],
    ['storage', 'sign-in', 'data', 'language'],
  ])('waits for all of it: %s, %s, %s, %s', async (...order) => {
    void TestBed.inject(Router).navigateByUrl('/');
    for (const condition of order.slice(0, -1)) fulfil[condition]();
    await pass(60_000);
    expect(show).not.toHaveBeenCalled();

    const isOutlined = order[3] !== 'data';
    expect(hide.mock.calls.length > 0).toBe(isOutlined);

    fulfil[order[3]]();
    await pass();
    expect(show).toHaveBeenCalledOnce();
    // Else home's outline would flash up before the first page.
    expect(hide.mock.calls.length > 0).toBe(isOutlined);
    isSeen.set(true);
    await pass();
    expect(hide).toHaveBeenCalled();
  });

  it('keeps the splash until the outline beneath it is drawn', async () => {
    fulfil.data();
    // The data is handed out, but nothing drawn yet.
    for (let step = 0; step < 5; step++) await Promise.resolve();
    expect(TestBed.inject(StartUpGate).appLoaded()).toBe(true);
    expect(hide).not.toHaveBeenCalled();
    TestBed.tick();
    expect(hide).toHaveBeenCalled();
  });

  it('waits for a page that is on its way', async () => {
    const router = TestBed.inject(Router);
    router.resetConfig([{ path: 'app', loadChildren: () => timer(5000).pipe(map(() => [])) }]);
    void router.navigateByUrl('/app', { skipLocationChange: true });
    for (const condition of ['data', 'storage', 'language', 'sign-in'] as const) fulfil[condition]();
    await pass(4999);
    expect(show).not.toHaveBeenCalled();
    await pass(1);
    expect(show).toHaveBeenCalledOnce();
    expect(present).not.toHaveBeenCalled();
  });

  it.each([
    ['is lost', 0, () => Promise.reject(new Error('lost'))],
    ['never comes', ANSWER_MS, () => NEVER],
  ])('tells of a first page whose script %s, after %i ms', async (_, due, loadChildren) => {
    const router = TestBed.inject(Router);
    router.resetConfig([{ path: 'app', loadChildren }]);
    router.navigateByUrl('/app', { skipLocationChange: true }).catch(() => undefined);
    for (const condition of ['data', 'storage', 'language', 'sign-in'] as const) fulfil[condition]();
    if (due) await pass(due - 1);
    expect(present).not.toHaveBeenCalled();
    await pass(1);
    expect(present.mock.calls.map(([type]) => type as string)).toEqual(['CONTENTERROR']);
    // The notice's way on needs the outlet.
    expect(show).toHaveBeenCalled();
  });

  it('makes room for a late home page also after an address that nobody knows', async () => {
    const router = TestBed.inject(Router);
    router.resetConfig([{ path: 'app', loadChildren: () => NEVER }]);
    await router.navigateByUrl('/appointment-list').catch(() => undefined);
    void router.navigateByUrl('/app', { skipLocationChange: true });
    // The notice is as late as the page.
    present.mockReturnValue(new Promise(() => {}));
    for (const condition of ['data', 'storage', 'language', 'sign-in'] as const) fulfil[condition]();
    await pass(ANSWER_MS);
    expect(show).toHaveBeenCalled();
  });

  it('happens again with a later sign-in', async () => {
    for (const condition of ['data', 'storage', 'language', 'sign-in'] as const) fulfil[condition]();
    await pass();
    show.mockReset();
    fulfil['sign-in']();
    await pass();
    expect(show).toHaveBeenCalled();
  });

  it('does not wait while a maintenance window that has just arrived is told, once', async () => {
    signals.appDataLoadedSubject.next([true, false]);
    // Handed out after the signal, as the download does it.
    const [startTime, endTime] = ['2000-01-01 00:00:00', '2999-01-01 00:00:00'];
    TestBed.inject(MasterDataState).maintenanceData = { enable: 'Y', startTime, endTime };
    await pass();
    expect(show).toHaveBeenCalled();

    fulfil.storage();
    await pass();
    expect(present.mock.calls.map(([type]) => type as string)).toEqual(['MAINTENANCE']);
  });
});
