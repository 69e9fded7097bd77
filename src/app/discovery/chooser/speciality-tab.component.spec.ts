/*
 * Checks the wording of the doctor count for 1, 2 and 3 doctors, with labels from a server that
 * has forms for one and two and from one that has not.
 */
import { TestBed } from '@angular/core/testing';

import { provideMemoryStore } from '../../../testing/memory-store';
import { LanguageService } from '../../core/language/language.service';
import { ClinicChooserStore } from './clinic-chooser.store';
import { SpecialityTabComponent } from './speciality-tab.component';

const PLURAL = { 'FINDDOCSPEC#TITLE#LABEL#DOCTORCOUNT': 'Physicians' };
/**
 * The same key as the plural with an ending. These texts hold the whole phrase, so no number is
 * put before them.
 */
const FEW = {
  'FINDDOCSPEC#TITLE#LABEL#DOCTORCOUNT#ONE': 'One physician',
  'FINDDOCSPEC#TITLE#LABEL#DOCTORCOUNT#TWO': 'A pair',
};

it.each([
  ['has words for one and two', { ...PLURAL, ...FEW }, ['One physician', 'A pair']],
  ['has none', PLURAL, ['1 Physicians', '2 Physicians']],
])('counts doctors in the words of a server that %s', (_, labels, few) => {
  // Three is there to show that the plural is used in both cases.
  const specialities = [1, 2, 3].map((doctorsCount) => ({ specialityId: `S${doctorsCount}`, doctorsCount }));
  const store = { specialities, applicableSpecialities: [], selections: {} };
  TestBed.configureTestingModule({
    providers: [provideMemoryStore(), { provide: ClinicChooserStore, useValue: store }],
  });
  TestBed.inject(LanguageService).setLangLables([{ locale: 'en', labels }]);
  const fixture = TestBed.createComponent(SpecialityTabComponent);
  fixture.detectChanges();

  const counts = (fixture.nativeElement as HTMLElement).querySelectorAll('.v-quiet');
  // Without the short forms, 1 and 2 fall back to number and plural, as in '1 Physicians'.
  expect(Array.from(counts, (count) => count.textContent.trim())).toEqual([...few, '3 Physicians']);
});
