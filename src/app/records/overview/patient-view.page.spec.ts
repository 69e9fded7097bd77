import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';

import { MODHI, NORA, signInWithRecords } from '../../../testing/records';
import { drawn } from '../../../testing/signed-in';
import { CrashContext } from '../../core/crash/crash-context';
import type { LinkedPatient } from '../../core/session/session.types';
import { AskPatient } from '../../family/choose-patient/open-patient-question';
import { IN_PLACE } from '../data/addresses';
import { PatientViewPage } from './patient-view.page';

const navigateForward = vi.fn();
const route = { snapshot: { paramMap: convertToParamMap({}) } };

function signIn(codes: string[] = []) {
  const navigation = { provide: NavController, useValue: { navigateForward } };
  signInWithRecords(codes, [navigation, { provide: ActivatedRoute, useValue: route }]);
}

function open({ uhid: patientId }: LinkedPatient) {
  route.snapshot.paramMap = convertToParamMap({ patientId });
  const view = drawn(PatientViewPage);
  view.page.ionViewWillEnter();
  return view;
}

describe('the overview of a record', () => {
  it('has the cards that are switched on, in their order', async () => {
    signIn(['ENABLEREPORTSINVIEW', 'ENABLESUMMARYINVIEW']);
    const cards = await open(NORA).find('app-patient-card ~ *');
    expect(cards.map(({ localName }) => localName)).toEqual(['app-patient-summary', 'app-patient-reports']);
  });

  it('gives way to the record of whoever is chosen, whom crash reports then name', async () => {
    signIn();
    const nora = open(NORA);
    const named = () => TestBed.inject(CrashContext).getPatientId();
    const choose = vi.spyOn(TestBed.inject(AskPatient), 'swap').mockResolvedValueOnce(undefined);
    const [swap] = await nora.find('app-patient-card button');
    swap.click();
    await nora.find('h1');
    expect([navigateForward.mock.calls, named()]).toEqual([[], 'N10']);

    choose.mockResolvedValueOnce(MODHI);
    swap.click();
    await nora.find('h1');
    expect(navigateForward).toHaveBeenCalledExactlyOnceWith('/app/healthrecords/records/M10', IN_PLACE);

    // The new page comes before the old one goes.
    const modhi = open(MODHI);
    nora.page.ionViewWillLeave();
    expect(named()).toBe('M10');
    modhi.page.ionViewWillLeave();
    expect(named()).toBeNull();
  });
});
