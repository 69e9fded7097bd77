import { TestBed } from '@angular/core/testing';

import { showDashboard } from '../../../testing/dashboard';
import { PackageCatalogue } from '../../core/master/package-catalogue';
import { SessionEvents } from '../../core/session/session-events';
import { ProviderSettings } from '../../core/settings/provider-settings';
import { PromptsOnUse } from '../../shared/prompts/prompts-on-use';
import { DashboardState } from '../../home/dashboard/dashboard.state';

const OPEN = '2999-01-01T00:00:00';
const pack = (code: string, priority: number, details: object = {}, expires = OPEN) => ({
  code,
  name: [{ locale: 'en', name: code }],
  packageDtls: { isPackageApplicable: 'Y', displayPriority: priority, ...details },
  facilities: [{ facilityId: '10', expires }],
});

async function showHome(packageCode?: string) {
  const ask = vi.fn(() => Promise.resolve(undefined));
  const home = await showDashboard({
    prepare: () => {
      TestBed.inject(PackageCatalogue).mapPackageDirectives({
        userDefined: [
          {
            code: 'ALL',
            isPackageApplicable: 'Y',
            concepts: [
              pack('D', 2, { packageSpeciality: 'SKIN', packageClassification: 'PROMO' }),
              pack('C', 2, { packageSpeciality: 'HEART' }),
              pack('B', 1, { packageSpeciality: 'HEART' }),
              pack('A', 0, {}, '2020-01-01T00:00:00'),
              pack('hidden', 1, { isPackageApplicable: 'N' }),
            ],
          },
        ],
      });
      TestBed.inject(ProviderSettings).setPackageClassification([{ code: 'SKIN' }, { code: 'HEART' }]);
      vi.spyOn(TestBed.inject(PromptsOnUse), 'open').mockImplementation(ask);
      if (packageCode) {
        const options = null;
        TestBed.inject(SessionEvents).setDeeplinkPayload({
          action: 'healthpackage',
          requireSignin: true,
          packageCode,
          options,
        });
      }
    },
  });
  await home.pass(500);
  return { ...home, ask };
}

it('lists the packages by priority and name, and their specialities as tiles, also for a guest', async () => {
  const { own } = await showHome();
  const state = own(DashboardState);
  await vi.waitFor(() => expect(state.healthPackages).toHaveLength(4));
  expect(state.healthPackages.map(({ concept }) => concept.code)).toEqual(['B', 'C', 'D', 'A']);
  expect(state.onDemandAttributes).toMatchObject({
    wellNessPackageClassification: [{ label: 'WELLNESS#SEPCIALITY#HEART', count: 2 }],
    promoPackageClassification: [{ options: { classification: 'PROMO', speciality: 'SKIN' }, count: 1 }],
  });
});

it.each([
  ['C', ['/health-package/health-package-dtl'], 0],
  ['A', [], 0],
  ['hidden', [], 1],
])('a link to package %s opens %j, or tells', async (code, pages, notices) => {
  const { navigateForward, ask } = await showHome(code);
  await vi.waitFor(() =>
    expect([navigateForward.mock.calls.length, ask.mock.calls.length]).toEqual([pages.length, notices]),
  );
  expect((navigateForward.mock.calls as unknown[][]).map(([page]) => page)).toEqual(pages);
});
