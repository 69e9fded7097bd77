import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap } from '@angular/router';

import { drawn, signedIn } from '../../../testing/signed-in';
import { MasterDataState } from '../../core/master/master-data.state';
import type { Facility, FacilityProfile, ProfileSection } from '../../core/master/master.types';
import { NavParams } from '../../core/navigation/nav-params';
import { HospitalDetailsPage } from './hospital-details.page';

const clinic = (facilityId: string, hideFaciltyUnderContactUs = false): Facility => ({
  facilityId,
  facilityName: [{ locale: 'en', name: `Clinic ${facilityId}` }],
  facilityControls: { schedulingRules: { ziVidSettings: { hideFaciltyUnderContactUs } } },
});
const profile = (facilityId: string, sections: ProfileSection[] = [], locales = ['en']): FacilityProfile => ({
  facilityId,
  profile: locales.map((locale) => ({
    locale,
    sections: [{ sectionType: 'text', title: `${locale} ${facilityId}` }, ...sections],
  })),
});

interface World {
  profiles?: FacilityProfile[];
  facilityData?: object;
  /** Of the address. */
  facilityId?: string;
}

async function open({ profiles, facilityData, facilityId }: World) {
  signedIn(
    [],
    [
      { provide: NavParams, useValue: { take: () => facilityData && { facilityData } } },
      { provide: ActivatedRoute, useValue: { snapshot: { queryParamMap: convertToParamMap({ facilityId }) } } },
    ],
  );
  const master = TestBed.inject(MasterDataState);
  master.facilities = [clinic('10'), clinic('20'), clinic('40', true)];
  master.facilityProfiles = profiles;
  const { find } = drawn(HospitalDetailsPage);
  const textsOf = async (selector: string) => (await find(selector)).map(({ textContent }) => textContent.trim());
  return { find, textsOf };
}

const TWO = [profile('10'), profile('20')];

it.each<[string, World, { name: string[]; about: string[]; canBook: boolean }]>([
  ['a clinic', { profiles: TWO, facilityData: clinic('20') }, { name: ['Clinic 20'], about: ['en 20'], canBook: true }],
  ['the address alone', { profiles: TWO, facilityId: '20' }, { name: ['Clinic 20'], about: ['en 20'], canBook: true }],
  ['no profile', { profiles: TWO, facilityData: clinic('30') }, { name: ['Clinic 30'], about: [], canBook: true }],
  [
    'a clinic that is named in the other language only',
    { facilityData: { ...clinic('30'), facilityName: [{ locale: 'ar', name: 'النخيل' }] } },
    { name: ['النخيل'], about: [], canBook: true },
  ],
  ['an unlisted clinic', { facilityData: clinic('40', true) }, { name: ['Clinic 40'], about: [], canBook: false }],
  ['the only profile', { profiles: [profile('20')] }, { name: [], about: ['en 20'], canBook: true }],
  [
    'the only profile in place of a clinic',
    { profiles: [profile('20')], facilityData: profile('20') },
    { name: [], about: ['en 20'], canBook: true },
  ],
  ['nothing, of several', { profiles: TWO }, { name: [], about: [], canBook: false }],
  ['nothing at all', {}, { name: [], about: [], canBook: false }],
])('with %s', async (_, world, { name, about, canBook }) => {
  const { find, textsOf } = await open(world);
  expect([await textsOf('h2'), await textsOf('h3')]).toEqual([name, about]);
  expect([!!(await find('ion-button')).length, !!(await find('app-empty-state')).length]).toEqual([
    canBook,
    !name.length && !about.length,
  ]);
});

it.each([
  [
    ['ar', 'en', 'en'],
    ['en 10', 'en 10'],
  ],
  [
    ['ar', 'fr', 'ar'],
    ['ar 10', 'ar 10'],
  ],
])('of entries in %j, an English patient reads %j', async (locales, shown) => {
  const { textsOf } = await open({ profiles: [profile('10', [], locales)] });
  expect(await textsOf('h3')).toEqual(shown);
});

it("runs nothing of a server's text, and opens no link that isn't one", async () => {
  const content = '<p onclick="alert(1)">Open<script>alert(1)</script><img src="x" onerror="alert(1)"></p>';
  const socialMedia = [
    { type: 'FB', URL: 'javascript:alert(1)' },
    { type: 'LI', URL: '' },
    { type: 'YT', URL: 'https://voran.example/' },
  ];
  const { find } = await open({
    profiles: [
      {
        ...profile('10', [
          { sectionType: 'text', content },
          { sectionType: 'gallery', title: 'No' },
        ]),
        socialMedia,
      },
    ],
  });
  const opened = vi.spyOn(window, 'open').mockReturnValue(null);
  const text = (await find('.prose')).map(({ innerHTML }) => innerHTML).join('');
  expect(text).toContain('Open');
  expect(text).not.toMatch(/script|alert|onerror|onclick/);

  const links = await find('.accounts button');
  links.forEach((link) => link.click());
  expect(links.map((link) => link.getAttribute('aria-label'))).toEqual(['Facebook', 'YouTube']);
  expect(opened.mock.calls.map(([address]) => address)).toEqual(['https://voran.example/']);
});
