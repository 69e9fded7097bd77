import { TestBed } from '@angular/core/testing';

import { practitioner, speciality } from '../../../testing/master-data';
import { provideMemoryStore } from '../../../testing/memory-store';
import { LanguageService } from '../language/language.service';
import { MasterDataState } from '../master/master-data.state';
import { DoctorSpecialityPipe } from './doctor-speciality.pipe';

describe('DoctorSpecialityPipe', () => {
  const info = [{ locale: 'ar', name: 'استشاري' }];

  it.each([
    ['en', 'CARD', undefined, info, 'Consultant'],
    ['ar', 'CARD', undefined, info, 'القلب'],
    ['ar', 'ENT', undefined, info, 'Consultant'],
    ['ar', 'CARD', 'INFO', info, 'استشاري'],
    ['ar', 'CARD', 'INFO', [], 'القلب'],
  ] as const)('in %s, of %s, in the form %s', (language, specialityId, form, own, expected) => {
    TestBed.configureTestingModule({ providers: [provideMemoryStore()] });
    vi.spyOn(TestBed.inject(LanguageService), 'getCurrentLanguage').mockReturnValue(language);
    TestBed.inject(MasterDataState).facilityServices = [
      { facilityId: '10', specialities: [speciality('CARD', 'Cardiology', 'القلب'), speciality('ENT', 'Ears')] },
    ];
    const doctor = {
      ...practitioner('Omar', specialityId),
      specialityDesc: 'Consultant',
      additionalInfo: { info: [...own] },
    };
    expect(TestBed.inject(DoctorSpecialityPipe).transform(doctor, form)).toBe(expected);
  });
});
