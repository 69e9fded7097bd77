import { TestBed } from '@angular/core/testing';
import { LanguageService } from '../language/language.service';
import { Facilities } from '../master/facilities';
import { MasterDataState } from '../master/master-data.state';
import { PackageCatalogue, type PackageReference } from '../master/package-catalogue';
import { Practitioners } from '../master/practitioners';
import { MasterTranslatePipe } from './master-translate.pipe';
import { FindLocaleArrayPipe, LocalePipe } from './small-pickers';

const names = (en: string, ar: string) => [
  { locale: 'ar', name: ar },
  { locale: 'en', name: en },
];
const huda = { resourceId: 'P1', resourceName: names('Dr. Huda', 'د. هدى'), specialityId: 'PED' };
const omar = { resourceId: 'P3', resourceName: names('Dr. Omar', 'د. عمر') };
const olaya = {
  facilityId: 'F1',
  facilityName: names('Olaya', 'العليا'),
  facilityAddress: [{ locale: 'ar', text: 'الرياض' }],
};
const paediatrics = { specialityId: 'PED', specialityName: names('Paediatrics', 'طب الأطفال') };
const slides = (imageUrl: string) => ({ sectionType: 'slideShow', content: [{ imageUrl }] });

describe('names of master data', () => {
  beforeEach(() => {
    const concepts: Record<string, unknown> = {
      HOME: { packageDtls: { modeOfServices: ['CLINIC', 'HC'] } },
      CLINIC: { packageDtls: { modeOfServices: ['CLINIC'] } },
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: LanguageService, useValue: { getCurrentLanguage: () => 'en' } },
        {
          provide: Facilities,
          useValue: {
            getAnyFacility: (id: string) => (id === 'F1' ? olaya : undefined),
          },
        },
        {
          provide: Practitioners,
          useValue: {
            // Another facility lists Omar, and nobody has entered the name of P4.
            getPractByPractId: (id: string, facilityId?: string) =>
              ({ P1: huda, P3: facilityId ? undefined : omar, P4: { resourceName: names('', '') } })[id],
            getSubSpecialityByPractId: () => undefined,
            getSpecialityByPractId: (id: string) => (id === 'P1' ? paediatrics : undefined),
            getSpecialityBySpecId: (id: string) => (id === 'PED' ? paediatrics : undefined),
          },
        },
        {
          provide: MasterDataState,
          useValue: {
            getFacilityProfiles: () => [
              { facilityId: 'F1', profile: [{ locale: 'en', sections: [slides('a.jpg'), slides('b.jpg')] }] },
            ],
          },
        },
        {
          provide: PackageCatalogue,
          useValue: {
            getAllDirectives: () => [],
            findConcept: (_all: unknown, item: PackageReference) => concepts[item.conceptCode ?? ''] ?? false,
          },
        },
      ],
    });
  });

  const local = (locale: string) => ({ practitionerLocalName: [{ locale, name: 'Dr. H.' }], practitionerName: 'Huda' });
  it.each<[id: string, mode: string, fallback: string, record: object | undefined, result: unknown]>([
    ['P1', 'PRACTNAME', '', undefined, 'Dr. Huda'],
    ['P1', 'PRACTNAME', '', local('en'), 'Dr. H.'],
    ['P1', 'PRACTNAME', '', local('ar'), 'Huda'],
    ['P2', 'PRACTNAME', 'Doctor', undefined, 'Doctor'],
    ['P2', 'PRACTNAME', '', { practitionerLocalName: [{ locale: 'ar', name: 'هدى' }] }, 'هدى'],
    ['P3', 'PRACTNAME', 'د. عمر', undefined, 'Dr. Omar'],
    ['P3', 'PRACTNAME', 'Dr. Lama', undefined, 'Dr. Lama'],
    ['P4', 'PRACTNAME', 'Doctor', undefined, 'Doctor'],
    ['P1', 'PRACTIMG', '', undefined, './assets/icon/dummy_pract_prim.svg'],
    ['P1', 'SPECNAME', 'Clinic', undefined, 'Paediatrics'],
    ['P2', 'SPECNAME', 'Clinic', undefined, 'Clinic'],
    ['P2', 'SPECNAME', '', undefined, '-'],
    ['F1', 'FACNAME', '', undefined, 'Olaya'],
    ['F1', 'FACADDRESS', '', undefined, 'الرياض'],
    ['F2', 'FACADDRESS', '', undefined, 'F2'],
    ['F1', 'FACIMAGE', '', undefined, 'b.jpg'],
    ['F2', 'FACIMAGE', '', undefined, 'assets/img/hos.jpg'],
    ['F1', 'NOSUCHMODE', 'x', undefined, undefined],
  ])('masterTranslate: %s in mode %s (%j, %j) gives %j', (id, mode, fallback, record, result) => {
    expect(TestBed.inject(MasterTranslatePipe).transform(id, mode, fallback, 'F1', null, record)).toBe(result);
  });

  it.each<[codes: string[], modes: string[]]>([
    [
      ['HOME', 'UNKNOWN'],
      ['CLINIC', 'HOMECARE'],
    ],
    [['HOME', 'CLINIC'], ['CLINIC']],
    [[], ['CLINIC', 'HOMECARE']],
  ])('a package of %j is served at %j', (codes, modes) => {
    const servicesApplicable = codes.map((conceptCode) => ({ conceptCode }));
    const record = { packageDtls: { pacakgeIndicator: 'PACKAGE', servicesApplicable }, _modeOfServices: ['OWN'] };
    const pipe = TestBed.inject(MasterTranslatePipe);
    expect(pipe.transform(record, 'MODEOFSERVICE')).toEqual(modes);
    record.packageDtls.pacakgeIndicator = 'ORDERSET';
    expect(pipe.transform(record, 'MODEOFSERVICE')).toEqual(['OWN']);
  });

  it.each([
    ['F1', 'FAC', 'NAME', 'Olaya'],
    ['PED', 'SPEC', 'NAME', 'Paediatrics'],
    ['P1', 'PRACT', undefined, huda],
    ['P2', 'PRACT', 'NAME', 'Doctor'],
    ['F1', 'OTHER', 'NAME', undefined],
  ])('findLocaleArray: %s of kind %s, form %s', (id, kind, form, result) => {
    expect(TestBed.inject(FindLocaleArrayPipe).transform(id, kind, 'Doctor', form)).toBe(result);
  });

  it('locale takes the current entry as it is, blank or not', () => {
    const pipe = TestBed.inject(LocalePipe);
    expect(pipe.transform(names(' ', 'العليا'), 'LOCALE', 'name')).toBe(' ');
    expect(pipe.transform([], 'LOCALE', 'name')).toBe('');
    expect(pipe.transform('plain', 'LOCALE', 'name')).toBe('plain');
    expect(pipe.transform('plain')).toBeUndefined();
  });
});
