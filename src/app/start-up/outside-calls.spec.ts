import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { provideMemoryStore } from '../../testing/memory-store';
import { DeepLinkPort } from '../core/platform/deep-link';
import { ShellPort } from '../core/platform/shell';
import { ShortcutsPort } from '../core/platform/shortcuts';
import { DashboardConfigService } from '../core/settings/dashboard-config.service';
import { DeepLinks } from './deep-links';
import { FirstScreens } from './first-screens';
import { QuickActionService } from '../core/device/quick-action.service';

describe('deep links', () => {
  const book = { action: 'bookappointment', requireSignin: false, options: null };

  it.each([
    [
      'voran://open/deeplink/bookappointment/clinic/fid_12__sid_CARD',
      { ...book, appointmentType: 'clinic', options: { fid: '12', sid: 'CARD' } },
    ],
    ['https://voran.example/bookappointment/VIDEO?from=mail', { ...book, appointmentType: 'VIDEO' }],
    [
      'deeplink/reports/P1/R__7',
      { action: 'reports', requireSignin: true, options: null, patientId: 'P1', reportId: 'R__7' },
    ],
    [
      'deeplink/social/V%201/a_1__a_2_3__b',
      { action: 'social', requireSignin: true, videoId: 'V 1', options: { a: '2', b: undefined } },
    ],
    ['deeplink/reports/P1', null],
    ['deeplink/constructor/1', null],
    ['deeplink/', null],
  ])('%s', (link, payload) => {
    const opened$ = new Subject<string>();
    const pushToAppOnboarding = vi.fn();
    TestBed.configureTestingModule({
      providers: [
        { provide: DeepLinkPort, useValue: { opened$ } },
        { provide: FirstScreens, useValue: { pushToAppOnboarding } },
      ],
    });
    TestBed.inject(DeepLinks).initDeeplink();
    opened$.next(link);
    expect(pushToAppOnboarding.mock.calls).toEqual(payload ? [[payload]] : []);
  });
});

describe('quick actions', () => {
  const pressed$ = new Subject<string>();
  const setDynamicShortcuts = vi.fn();
  let service: QuickActionService;

  beforeEach(() => {
    setDynamicShortcuts.mockReset().mockResolvedValue(undefined);
    TestBed.configureTestingModule({
      providers: [
        provideMemoryStore(),
        { provide: ShortcutsPort, useValue: { pressed$, setDynamicShortcuts } },
        { provide: ShellPort, useValue: { isIOS: () => false } },
      ],
    });
    service = TestBed.inject(QuickActionService);
  });

  it('wait for the pages and are performed once, whoever listens later and however often the pages start', async () => {
    const codes = (list: (string | null)[]) => service.actionTriggered$.subscribe((code) => list.push(code));
    const [home, rebuiltHome]: (string | null)[][] = [[], []];
    pressed$.next('com.corvantis.voranDev.inclinic');
    pressed$.next('android.intent.action.MAIN');
    service.initAction();
    codes(home);
    await Promise.resolve();
    service.initAction();
    codes(rebuiltHome);
    expect([home, rebuiltHome]).toEqual([['CLINIC', null], [null]]);

    pressed$.next('com.corvantis.voranDev.onspot');
    await Promise.resolve();
    expect(home).toEqual(['CLINIC', null, 'ONSPOT', null]);
  });

  it('are offered only when the configuration says so', () => {
    const dashboard = TestBed.inject(DashboardConfigService);
    const actions = [
      { type: 'com.corvantis.voranDev.videoconsultation', title: 'Video visit' },
      { type: 'com.corvantis.voranDev.healthpackage', title: 'Packages' },
    ];
    service.setQuickActionOptions();
    dashboard.setQuickActionOptions({ enable: false, actions });
    service.setQuickActionOptions();
    expect(setDynamicShortcuts).not.toHaveBeenCalled();

    dashboard.setQuickActionOptions({ enable: true, actions });
    service.setQuickActionOptions();
    const [offered] = setDynamicShortcuts.mock.calls[0] as [{ iconFromResource: string }[]];
    expect(offered.map(({ iconFromResource }) => iconFromResource)).toEqual(['video', 'other']);
  });
});
