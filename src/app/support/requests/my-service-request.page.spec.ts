import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';

import { drawn, signedIn } from '../../../testing/signed-in';
import { MasterDataState } from '../../core/master/master-data.state';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { MyServiceRequestPage } from './my-service-request.page';

function open(codes: string[], language = 'en') {
  const navigateForward = vi.fn();
  signedIn(codes, [{ provide: NavController, useValue: { navigateForward } }]);
  vi.spyOn(TestBed.inject(TranslatePipe), 'transform').mockImplementation((key) => `${language}:${String(key)}`);
  const rules = { schedulingRules: { ziVidSettings: { hideFaciltyUnderContactUs: true } } };
  TestBed.inject(MasterDataState).facilities = [
    { facilityId: '40', facilityControls: rules },
    { facilityId: '10' },
  ] as never;
  const { find } = drawn(MyServiceRequestPage);
  return { find, navigateForward };
}

it('has only cards that lead somewhere', async () => {
  const { find, navigateForward } = open([]);
  for (const card of await find('li button')) card.click();
  expect(navigateForward.mock.calls).toEqual([
    ['/health-package-directives', { info: { healthPackages: [] } }],
    ['/enquiry', { queryParams: { facilityId: '10' } }],
    ['/contact-us'],
  ]);
});

it.each(['en', 'ar'])('names its cards in the language of the moment, and finds them by it (%s)', async (language) => {
  const { find } = open(['ENABLEREQUESTCOMPLAINT'], language);
  expect(await find('li')).toHaveLength(6);
  const [field] = (await find('input')) as HTMLInputElement[];
  field.value = `${language.toUpperCase()}:myrequest#card#title#raise`;
  field.dispatchEvent(new Event('input'));
  await find('li');
  expect((await find('li')).map(({ textContent }) => textContent?.trim())).toEqual([
    `${language}:MYREQUEST#CARD#TITLE#RAISE#A#COMPLAINT`,
  ]);
});
