import { TestBed } from '@angular/core/testing';
import { type Observable, firstValueFrom } from 'rxjs';

import { server } from '../../../testing/server';
import { signedIn } from '../../../testing/signed-in';
import { UNFRIENDLY } from '../../../testing/unfriendly';
import { PackageService } from '../../packages/data/package.service';
import { DiscountApiService } from '../../visits/price/discount-api.service';
import { PolicyApiService } from '../../visits/price/policy-api.service';
import { HomeCareService } from './home-care.service';

const homeCare = () => TestBed.inject(HomeCareService);
const packages = () => TestBed.inject(PackageService);
const policies = () => TestBed.inject(PolicyApiService);
const discounts = () => TestBed.inject(DiscountApiService);

type Row = [what: string, path: string, call: () => Observable<unknown>, none: unknown];

// prettier-ignore
const READS: Row[] = [
  ['services', 'listHomeCareServices', () => homeCare().getHomeCareServices({ category: [], searchStr: '' }), []],
  ['kinds of services', 'getDomainCodes', () => homeCare().getMasterLinkedData('TYPES'), []],
  ['care at that place', 'validateHomecareLocation', () => homeCare().validateHCLocation({ lat: 1, lng: 2 }, 'HOMECARE'), []],
  ['earlier places', 'listAddress', () => homeCare().previousLinkedAddr(), []],
  ['saved addresses', 'listingPatientaddress', () => homeCare().getAddresses(), []],
  ['charge for the way', 'getHomeCareAddServiceCharge', () => homeCare().getHomeCareAddServiceCharge({}), {}],
  ['series', 'getHomeCareRecommendedSlots', () => homeCare().getRecurringSlots({}, '2031-04-14', { startTime: '', endTime: '' }), []],
  ['packages', 'getMyPackages', () => packages().getPackages({ patientIds: ['U1'], status: 'C' }), []],
  ['used services', 'packageSubUtilization', () => packages().getPackageDetail({ package: [{ orderSetId: 'O1' }] }), {}],
  ['policies', 'getPatientInsuranceDetails', () => policies().getPolicyDetails([]), []],
  ['limits', 'checkGenderRestrictionForPatients', () => policies().getRestrictionForPatients({} as never), []],
  ['person whom the insurer knows', 'getDemographicsFromInsurance', () => policies().getInsuranceDemographics('1'), undefined],
  ['promo codes', 'getPromoCodes', () => discounts().getPromo({}), {}],
  ['coupons', 'getCoupons', () => discounts().getCoupons({}), []],
];

it.each(READS)(
  'a success without data means that there are no %s; a failure stays one',
  async (_, path, call, none) => {
    signedIn();
    const ask = () => firstValueFrom(call(), { defaultValue: undefined });
    const found = ask();
    await server.answerWhole(path, { status: 'SUCCESS' });
    expect(await found).toEqual(none);

    const text = { name: 'a text', give: () => server.answer(path, 'none') };
    for (const { name, give } of [...UNFRIENDLY, text]) {
      // A list of codes may come without its envelope.
      if (name === '[]' && path === 'getDomainCodes') continue;
      const failed = ask().catch(() => undefined);
      await give(path);
      expect(await failed, name).toBeUndefined();
    }
  },
);

it('an address that the patient has deleted is gone, also where the server keeps it in the list', async () => {
  signedIn();
  const found = firstValueFrom(homeCare().getAddresses());
  await server.answer('listingPatientaddress', [
    { keySeq: 1, effStatus: 'E' },
    { keySeq: 2, effStatus: 'D' },
    { keySeq: 3 },
  ]);
  expect((await found).map(({ keySeq }) => keySeq)).toEqual([1, 3]);
});
