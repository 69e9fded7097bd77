import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { BehaviorSubject } from 'rxjs';

import { MODHI, signInWithRecords } from '../../../testing/records';
import { drawn } from '../../../testing/signed-in';
import { NavParams } from '../../core/navigation/nav-params';
import { Sheets } from '../../core/ui/sheets';
import { AskPatient } from '../../family/choose-patient/open-patient-question';
import { IN_PLACE } from '../data/addresses';
import { HealthRecordSummaryPage, type RecordDetailsState } from './health-record-summary.page';

const ALL = ['ENABLESUMMARYINDTLS', 'ENABLEVISITSINDTLS', 'ENABLEREPORTSINDTLS', 'ENABLEDEPOSITINDTLS'];

interface Opening {
  codes?: string[];
  patientId?: string;
  fragment?: string;
  state?: RecordDetailsState;
}

function open({ codes = ALL, patientId = 'N10', fragment, state }: Opening = {}) {
  const fragments = new BehaviorSubject<string | null>(fragment ?? null);
  const route = {
    snapshot: { paramMap: convertToParamMap({ patientId }), queryParamMap: convertToParamMap({}), fragment },
    fragment: fragments,
  };
  const navigation = { navigateForward: vi.fn(), navigateBack: vi.fn() };
  signInWithRecords(codes, [
    { provide: ActivatedRoute, useValue: route },
    { provide: NavController, useValue: navigation },
  ]);
  vi.spyOn(TestBed.inject(NavParams), 'take').mockReturnValueOnce(state);
  const { page, find } = drawn(HealthRecordSummaryPage);
  const texts = async (selector: string) => (await find(selector)).map(({ textContent }) => textContent.trim());
  /** The mark in the strip, and the content. */
  const shown = async () => [
    ...(await texts('[aria-selected=true]')),
    (await find('[role=tabpanel] > *'))[0].localName,
  ];
  return { ...navigation, page, find, texts, shown, fragments };
}

describe('the record in tabs', () => {
  it.each<[string, Opening, string[]]>([
    ['the first tab on offer', { codes: ['ENABLEVISITSINDTLS'] }, ['Visits', 'app-visits']],
    ['the tab of the address', { fragment: 'deposits' }, ['Deposits', 'app-hr-deposits']],
    [
      'what is handed over, before the address',
      { fragment: 'deposits', state: { selectedTab: 'reports' } },
      ['Reports', 'app-reports-component'],
    ],
    ['a tab that is not on offer, with no mark', { fragment: 'flowsheet' }, ['app-patient-flowsheet']],
    ['the summary for an unknown name', { fragment: 'nonsense' }, ['Summary', 'app-hr-patient-summary']],
  ])('opens with %s', async (_, opening, expected) => {
    expect(await open(opening).shown()).toEqual(expected);
  });

  it('keeps the tab that was tapped when the page comes back, and follows a newly typed address', async () => {
    const { find, shown, fragments } = open({ fragment: 'visits' });
    (await find('[role=tab]'))[2].click();
    for (const fragment of [null, 'visits']) fragments.next(fragment);
    expect(await shown()).toEqual(['Reports', 'app-reports-component']);
    fragments.next('vaccines');
    expect(await shown()).toEqual(['app-vaccines']);
  });

  it.each<[string, string[], string[]]>([
    ['visits', ALL, []],
    ['reports', ALL, ['Upload documents']],
    ['reports', [...ALL, 'RESRTRICTPRACTITIONERSHARING'], ['', 'Upload documents']],
    ['deposits', ALL, ['Add deposit']],
  ])('under %s offers what belongs there', async (fragment, codes, buttons) => {
    expect(await open({ fragment, codes }).texts('.v-foot > *')).toEqual(buttons);
  });

  it('takes no deposit before its facility is known', async () => {
    const { page, find } = open({ fragment: 'deposits' });
    const isDisabled = async () => ((await find('.v-foot ion-button'))[0] as HTMLIonButtonElement).disabled;
    expect(await isDisabled()).toBe(true);
    page['choosenFacilityInDeposit'].set({ facilityId: '10', facilityName: [] });
    expect(await isDisabled()).toBe(false);
  });

  it.each(['app-patient-card .v-icon-round', '.v-foot ion-button'])(
    'opens one sheet for two taps: %s',
    async (button) => {
      const { page, find } = open({ fragment: 'deposits' });
      page['choosenFacilityInDeposit'].set({ facilityId: '10', facilityName: [] });
      const sheets = vi.spyOn(TestBed.inject(Sheets), 'open').mockResolvedValue(undefined);
      const [control] = await find(button);
      control.click();
      control.click();
      await vi.waitFor(() => expect(sheets).toHaveBeenCalled());
      await find(button);
      expect(sheets).toHaveBeenCalledOnce();
    },
  );

  it("gives way to another member's overview", async () => {
    const { find, navigateForward } = open();
    vi.spyOn(TestBed.inject(AskPatient), 'swap').mockResolvedValue(MODHI);
    (await find('app-patient-card .v-icon-round'))[0].click();
    await vi.waitFor(() => expect(navigateForward).toHaveBeenCalledOnce());
    expect(navigateForward).toHaveBeenCalledWith('/app/healthrecords/records/M10', IN_PLACE);
  });

  it("leads from somebody else's number back to the family, and draws no tab", async () => {
    const { page, find, navigateBack } = open({ patientId: 'X1' });
    expect(await find('app-tab-strip, .v-foot')).toEqual([]);
    page.ionViewDidEnter();
    expect(navigateBack).toHaveBeenCalledWith('/app/healthrecords');
  });
});
