import { TestBed } from '@angular/core/testing';

import { provideMemoryStore } from '../../../testing/memory-store';
import { LanguageService } from '../../core/language/language.service';
import { ClinicChooserStore } from './clinic-chooser.store';
import { SpecialityTabComponent } from './speciality-tab.component';

const PLURAL = { 'FINDDOCSPEC#TITLE#LABEL#DOCTORCOUNT': 'Physicians' };

it.each([
  ['has a singular', { ...PLURAL, 'FINDDOCSPEC#TITLE#LABEL#DOCTORCOUNT#ONE': 'Physician' }, '1 Physician'],
  ['has none', PLURAL, '1 Physicians'],
])('counts doctors in the words of a server that %s', (_, labels, one) => {
  const specialities = [1, 3].map((doctorsCount) => ({ specialityId: `S${doctorsCount}`, doctorsCount }));
  const store = { specialities, applicableSpecialities: [], selections: {} };
  TestBed.configureTestingModule({
    providers: [provideMemoryStore(), { provide: ClinicChooserStore, useValue: store }],
  });
  TestBed.inject(LanguageService).setLangLables([{ locale: 'en', labels }]);
  const fixture = TestBed.createComponent(SpecialityTabComponent);
  fixture.detectChanges();

  const counts = (fixture.nativeElement as HTMLElement).querySelectorAll('.v-quiet');
  expect(Array.from(counts, (count) => count.textContent.trim())).toEqual([one, '3 Physicians']);
});
