import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { ALL_ASKED_MS, showDashboard } from '../../../../testing/dashboard';
import { MODHI, NORA } from '../../../../testing/records';
import { server } from '../../../../testing/server';
import { AppointmentIndex } from '../../../visits/appointments/appointment-index';
import { PackageCatalogue } from '../../../core/master/package-catalogue';
import { LinkedPatients } from '../../../core/session/linked-patients';
import { SessionStore } from '../../../core/session/session.store';
import { PackageService } from '../../../packages/data/package.service';

const AWAITING = '/persons/getAwaitingActionList';
const FAMILY = '/persons/getLinked';
const MINE = 'packages/getMyPackages';

const named = (name: string) => ({
  code: 'P1',
  name: [{ locale: 'en', name }],
  packageDtls: { isPackageApplicable: 'Y' },
});
// Of two entries with one code the last counts.
const directive = { code: 'PKG', isPackageApplicable: 'Y', concepts: [named('Former'), named('Check-up')] };

it('home offers the next service of a package, and asks again once an appointment has changed', async () => {
  const { page, pass, goTo, navigateForward } = await showDashboard({
    signedIn: true,
    elements: [{ type: 'predefinedTemplate', config: { type: 'AWAITINGLISTAPPTS' } }],
    prepare: () => {
      vi.spyOn(TestBed.inject(LinkedPatients), 'getALlLinkedPatients').mockReturnValue([
        NORA,
        { ...NORA, uhid: 'N20' },
      ]);
      TestBed.inject(PackageCatalogue).mapPackageDirectives({ userDefined: [directive] });
    },
  });
  const card = async () => {
    await pass();
    await vi.dynamicImportSettled();
    await pass();
    return page.querySelector<HTMLElement>('app-home-card-consult-again');
  };
  await pass(ALL_ASKED_MS);
  const entry = { patientId: 'N10', packageCode: 'P1', orderSetId: 'O1', facilityId: '10', serviceInd: 'RD' };
  expect(await server.answer(AWAITING, [null, entry])).toMatchObject({
    patientIds: ['N10', 'N20'],
    isBackgroundProcess: true,
  });
  const bought = [{ packageCode: 'P1', patientId: 'N20' }];
  expect(await server.answer(MINE, bought)).toMatchObject({ patientIds: ['N10', 'N20'] });
  expect(TestBed.inject(PackageService).getSubscribedPackages()).toEqual(bought);
  expect((await card())?.textContent).toMatch(/Check-up[^]*Nora/);

  page.querySelector<HTMLElement>('app-home-card-consult-again button')!.click();
  const { info } = navigateForward.mock.lastCall![1 as never] as { info: object };
  expect(info).toMatchObject({ appointment: entry });

  TestBed.inject(AppointmentIndex).markChanged();
  await goTo('/my-packages');
  await goTo('/app/home');
  await server.answer(FAMILY, [NORA]);
  await server.answer(AWAITING, []);
  expect(await card()).toBeNull();
});

it('home without that card asks once who holds which package', async () => {
  const { pass, goTo } = await showDashboard({
    signedIn: true,
    prepare: () => vi.spyOn(TestBed.inject(LinkedPatients), 'getALlLinkedPatients').mockReturnValue([NORA]),
  });
  await pass(ALL_ASKED_MS);
  await server.answer(MINE, []);
  await goTo('/my-packages');
  await goTo('/app/home');
  await pass();
  await vi.dynamicImportSettled();
  TestBed.inject(HttpTestingController).expectNone(({ url }) => url.endsWith(MINE));
});

it('home asks anew only for those who are still in the family, which another device may have changed', async () => {
  const { pass, goTo } = await showDashboard({
    signedIn: true,
    prepare: () => {
      const session = TestBed.inject(SessionStore);
      session.setUserData({ personId: 'P1' }, { mobile: '5' }, false);
      session.takeFamily([{ ...NORA }, { ...MODHI }]);
    },
  });
  await pass(ALL_ASKED_MS);
  expect(await server.answer(MINE, [])).toMatchObject({ patientIds: ['N10', 'M10'] });
  TestBed.inject(AppointmentIndex).markChanged();
  await goTo('/my-packages');
  await goTo('/app/home');
  await server.answer(FAMILY, [{ ...NORA }]);
  expect(await server.answer(MINE, [])).toMatchObject({ patientIds: ['N10'] });

  await goTo('/app/account');
  await pass(61_000);
  await goTo('/app/home');
  await server.answer(FAMILY, [{ ...NORA }, { ...MODHI }]);
  expect(await server.answer(MINE, [])).toMatchObject({ patientIds: ['N10', 'M10'] });
});

it('tells a guest nothing of services that wait', async () => {
  const config = { type: 'AWAITINGLISTAPPTS', showNoData: true };
  const { page, pass } = await showDashboard({ elements: [{ type: 'predefinedTemplate', config }] });
  await pass(ALL_ASKED_MS);
  await vi.dynamicImportSettled();
  await pass();
  expect(page.querySelector('app-consult-again-section')).toBeNull();
});
