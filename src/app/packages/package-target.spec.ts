import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';

import { provideMemoryStore } from '../../testing/memory-store';
import { practitioner } from '../../testing/master-data';
import { Practitioners } from '../core/master/practitioners';
import { Prompts } from '../shared/prompts/prompts';
import { ActionList } from '../shared/prompts/action-list.modal';
import { PackageNavigationService } from './data/package-navigation.service';
import type { PackageControls, PackageNavigationState, PackageServiceLine } from './data/packages.types';
import { PackageTarget } from './package-target';

function setUp(chosenType?: string) {
  const navigateForward = vi.fn();
  const ask = vi.fn(() => Promise.resolve());
  TestBed.configureTestingModule({
    providers: [
      provideMemoryStore(),
      provideHttpClient(),
      provideHttpClientTesting(),
      provideRouter([]),
      { provide: NavController, useValue: { navigateForward } },
      { provide: Prompts, useValue: { open: ask } },
      { provide: ActionList, useValue: { choose: () => Promise.resolve(chosenType && { type: chosenType }) } },
    ],
  });
  vi.spyOn(TestBed.inject(Practitioners), 'getAllPractitioners').mockReturnValue([practitioner('A', 'GYN')]);
  const openConsultation = vi
    .spyOn(TestBed.inject(PackageNavigationService), 'openConsultation')
    .mockReturnValue(undefined);
  return { target: TestBed.inject(PackageTarget), navigateForward, ask, openConsultation };
}

it.each<[string, PackageServiceLine | undefined, 'CLINIC' | 'HOMECARE', string | undefined, object | undefined]>([
  ['LAB', { clinicConsultTypecode: 'VIDEO' }, 'CLINIC', undefined, { careElementType: 'LAB' }],
  ['CON', { clinicConsultTypecode: 'VIDEO' }, 'CLINIC', undefined, { consultationType: 'VIDEO' }],
  ['CON', { clinicConsultTypecode: 'OTHER' }, 'CLINIC', undefined, { consultationType: 'HOSPITAL' }],
  ['CON', undefined, 'HOMECARE', undefined, { consultationType: 'VIDEO' }],
  ['CON', { homecareConsultTypecode: 'ALL' }, 'HOMECARE', 'HOSPITAL', { consultationType: 'HOSPITAL' }],
  ['CON', { clinicConsultTypecode: 'ALL' }, 'CLINIC', undefined, undefined],
])('%s with %j, %s, answered %s: %j', async (type, line, visitType, answer, found) => {
  const params = await setUp(answer).target.careElementParams(type, line, visitType);
  if (found) expect(params).toMatchObject(found);
  else expect(params).toBeUndefined();
});

const state = (controls?: PackageControls, change: PackageNavigationState = {}): PackageNavigationState => ({
  selectedPackage: { code: 'P' },
  bookingForConcepts: [{ code: 'A' }],
  selectedVisitType: 'CLINIC',
  choosenFacility: { facilityId: '10', controls },
  ...change,
});

it.each<[string, PackageNavigationState, string | undefined]>([
  [
    'one calendar',
    state({ packageCalendarResourceCode: 'A' }),
    '/health-package/health-package-dtl/health-package-slot',
  ],
  ['several', state({ packageCalendarResourceCode: 'A,B' }), '/health-package/health-package-dtl/health-package-pract'],
  ['a home visit', state(undefined, { selectedVisitType: 'HOMECARE' }), '/home-care-service-location'],
  ['no calendar', state({}), undefined],
  ['nothing to book', state({ packageCalendarResourceCode: 'A' }, { bookingForConcepts: [] }), undefined],
])('with %s it goes on, or says that it can’t', (_, given, page) => {
  const { target, navigateForward, ask } = setUp();
  target.open(given);
  expect(navigateForward.mock.calls.map(([path]) => path as string)).toEqual(page ? [page] : []);
  expect(ask).toHaveBeenCalledTimes(page ? 0 : 1);
});

it('names those who serve it in the order of their codes, also whom master data doesn’t know', () => {
  const { target, navigateForward } = setUp();
  target.open(state({ packageCalendarResourceCode: 'B,A' }));
  const [[, { info }]] = navigateForward.mock.calls as [[string, { info: PackageNavigationState }]];
  expect(info.packageResources).toMatchObject([
    { resourceId: 'B', index: 0, showPractWithIdOnly: true },
    { resourceId: 'A' },
  ]);
});

it('says also on the way home that there is nothing to book', () => {
  const { target, navigateForward, ask } = setUp();
  target.openHome(state(undefined, { bookingForConcepts: [] }));
  expect([navigateForward.mock.calls.length, ask.mock.calls.length]).toEqual([0, 1]);
});

it('takes a consultation to the doctors, wherever the package is given', () => {
  const { target, openConsultation } = setUp();
  const given = state(undefined, { selectedVisitType: 'HOMECARE', careElementParams: { careElementType: 'CON' } });
  target.open(given);
  expect(openConsultation).toHaveBeenCalledExactlyOnceWith(given);
});
