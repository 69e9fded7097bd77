import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';

import { addressesOf } from '../../testing/addresses';
import { showDashboard } from '../../testing/dashboard';
import { sampleFacilities, sampleServices } from '../../testing/master-data';
import { OwnCoupons } from '../visits/discounts/own-coupons.modal';
import { MasterDataState } from '../core/master/master-data.state';
import { PatientFacilitiesService } from '../core/requests/patient-facilities.service';
import { SessionStore } from '../core/session/session.store';
import { Dispatcher } from '../home/dashboard/actions/dispatcher';
import { OpenLinkedReport } from '../reports/open-linked-report';
import { lazyRoutes } from './lazy';
import { rootRoutes } from './root';

/** What home's configuration, its cards, links and other pages may ask of home. */
const CODES = `VIDEO CLINIC LINKEDPATIENTS FEEDBACK EXPRESS ONSPOT HEALTHPACKAGES HOMECAREART CONTACTUS HOSPITALINFO
  FACILITIES EMERGENCY HOMECAREALN HOMECAREALNNEW PHONECONSULT MYREQUEST APPOINTMENTS REGISTERPAT MYACCOUNT
  TOLINKPATIENTS ASKYOURDOC MYPACKAGE CONSULTAGAINAPPTS REPORT AWAITINGLISTAPPTS OPENHEALTHPACKAGE ADDITIONALSERVICE
  ERSERVICE SIGNIN`.split(/\s+/);

/** For the code of every route table, on a busy machine. */
const FETCHING_MS = 120_000;

describe('the action codes of home', () => {
  async function open() {
    const shown = await showDashboard({
      signedIn: true,
      prepare: () => {
        TestBed.inject(MasterDataState).facilities = sampleFacilities();
        TestBed.inject(SessionStore).setStorage('HHCareConsent', true);
        const service = TestBed.inject(PatientFacilitiesService);
        vi.spyOn(service, 'getFacilitiesWithAvailablePractitioner').mockReturnValue(of(sampleServices()));
      },
    });
    return { ...shown, dispatcher: shown.own(Dispatcher) };
  }

  it('each lead to a page that there is', { timeout: FETCHING_MS }, async () => {
    const addresses = await addressesOf([...lazyRoutes, ...rootRoutes]);
    const { dispatcher, navigateForward } = await open();
    const lost: string[] = [];
    for (const code of CODES) {
      navigateForward.mockClear();
      dispatcher.navigate(code);
      await vi.dynamicImportSettled();
      const [[address] = []] = navigateForward.mock.calls as unknown as string[][];
      if (!addresses.includes(address)) lost.push(`${code}: ${address}`);
    }
    expect(lost).toEqual([]);
  });

  it('open what has no page of its own: points and coupons, the report of a link', async () => {
    const { dispatcher, navigateForward } = await open();
    const coupons = vi.spyOn(TestBed.inject(OwnCoupons), 'open').mockResolvedValue(undefined);
    const report = vi.spyOn(TestBed.inject(OpenLinkedReport), 'openReportFromReportId').mockResolvedValue();
    dispatcher.navigate('DUREVIZPOINTS');
    dispatcher.navigate('REPORTDEEPLINK', { patientId: 'P1', reportId: 'R1' });
    await vi.dynamicImportSettled();
    expect([coupons, report].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
    expect(navigateForward).not.toHaveBeenCalled();
  });
});
