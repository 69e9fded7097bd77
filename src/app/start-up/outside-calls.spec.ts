import { TestBed } from '@angular/core/testing';
import { NEVER, Subject } from 'rxjs';
import { provideMemoryStore } from '../../testing/memory-store';
import { DeepLinkPort } from '../core/platform/deep-link';
import { ShellPort } from '../core/platform/shell';
import { ShortcutsPort } from '../core/platform/shortcuts';
import { DashboardConfigService } from '../core/settings/dashboard-config.service';
import { DeepLinks } from './deep-links';
import { FirstScreens } from './first-screens';
import { QuickActionService } from '../core/device/quick-action.service';

describe('a call from outside', () => {
  const book = { action: 'bookappointment', requireSignin: false, options: null };
  const pushToAppOnboarding = vi.fn();
  let opened$: Subject<string>;
  let pressed$: Subject<string>;

  beforeEach(() => {
    pushToAppOnboarding.mockReset();
    [opened$, pressed$] = [new Subject(), new Subject()];
    TestBed.configureTestingModule({
      providers: [
        provideMemoryStore(),
        { provide: DeepLinkPort, useValue: { opened$ } },
        { provide: ShortcutsPort, useValue: { pressed$ } },
        { provide: FirstScreens, useValue: { pushToAppOnboarding } },
      ],
    });
    TestBed.inject(DeepLinks).initDeeplink();
  });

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
  ])('by the link %s', (link, payload) => {
    opened$.next(link);
    expect(pushToAppOnboarding.mock.calls).toEqual(payload ? [[payload]] : []);
  });

  it("by an action of the app's icon goes the way of a link, unless it is a plain start", () => {
    pressed$.next('android.intent.action.MAIN');
    pressed$.next('com.corvantis.voranDev.inclinic');
    expect(pushToAppOnboarding.mock.calls).toEqual([[{ ...book, appointmentType: 'CLINIC' }]]);
  });
});

it('quick actions are offered only when the configuration says so', () => {
  const setDynamicShortcuts = vi.fn().mockResolvedValue(undefined);
  TestBed.configureTestingModule({
    providers: [
      provideMemoryStore(),
      { provide: ShortcutsPort, useValue: { pressed$: NEVER, setDynamicShortcuts } },
      { provide: ShellPort, useValue: { isIOS: () => false } },
    ],
  });
  const service = TestBed.inject(QuickActionService);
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

  // A server leaves out what is empty.
  dashboard.setQuickActionOptions({ enable: true });
  service.setQuickActionOptions();
  expect(setDynamicShortcuts).toHaveBeenLastCalledWith([]);
});
