import type { HealthPackage, PackageNavigationState } from '../../packages/data/packages.types';
import type { HomeCareServiceGroup } from '../data/home-care.types';
import { matchPackage } from './package-match';

const BLOOD = { code: 'P1', _directiveRef: { code: 'PKG' } } as HealthPackage;
const COUNT = { code: 'CBC', directiveCode: 'LAB' };
const OTHER = { code: 'P1', directiveCode: 'LAB' };

describe('the group of a package at a place', () => {
  const group = (directiveCode: string, services: object[] = []) =>
    ({ directiveCode, facilityId: directiveCode, services }) as HomeCareServiceGroup;
  const state = (concept: object, included: object[] = []): PackageNavigationState => ({
    selectedPackage: { ...BLOOD, packageDtls: { servicesApplicable: included } } as HealthPackage,
    bookingForConcepts: [concept as HealthPackage],
  });

  it.each<[string, HomeCareServiceGroup[], Parameters<typeof matchPackage>[1], string | undefined]>([
    [
      'by its home-care directive',
      [group('LAB'), group('PKG')],
      { selectedPackage: { ...BLOOD, homecareInfo: { directiveCode: 'LAB', conceptCode: 'P1' } } },
      'LAB',
    ],
    ['by its own, on its own way', [group('LAB'), group('PKG')], { navigationState: state(BLOOD) }, 'PKG'],
    ['none, where it is not offered', [group('LAB')], { navigationState: state(BLOOD) }, undefined],
    ['none for a plain order', [group('LAB')], {}, undefined],
  ])('%s', (_, groups, context, found) => expect(matchPackage(groups, context)?.directiveCode).toBe(found));

  it('brings the package itself, what it includes, and another group that books its first service', () => {
    const own = { code: 'P1', directiveCode: 'PKG' };
    const first = { ...COUNT, homeCareDirectiveCode: 'NURSE' };
    const groups = [group('PKG', [own, OTHER, first]), group('NURSE')];
    const concept = { code: 'CBC', _directiveRef: { code: 'LAB' } };
    const included = [
      { conceptCode: 'CBC', directiveCode: 'LAB' },
      { conceptCode: 'P1', directiveCode: 'RAD' },
    ];

    const found = matchPackage(groups, { navigationState: state(concept, included) });
    expect(found).toMatchObject({ packageServices: [own], includedServices: [first], facilityForBooking: groups[1] });
    expect(groups[0].packageServices).toBeUndefined();

    const itsOwn = { ...concept, directiveCode: 'NURSE' };
    expect(matchPackage(groups, { navigationState: state(itsOwn) })).not.toHaveProperty('facilityForBooking');
  });
});
