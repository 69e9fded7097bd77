import { TestBed } from '@angular/core/testing';

import { speciality } from '../../../testing/master-data';
import { provideMemoryStore } from '../../../testing/memory-store';
import { LanguageService } from '../../core/language/language.service';
import { SpecialityRowComponent } from './speciality-row.component';

it.each([
  ['doctors', ['1 doctor', '2 doctors']],
  ['Physicians', ['1 Physicians', '2 Physicians']],
])('counts doctors in the word of a server that has "%s"', (word, told) => {
  TestBed.configureTestingModule({ providers: [provideMemoryStore()] });
  const labels = { 'FINDDOCSPEC#TITLE#LABEL#DOCTORCOUNT': word };
  TestBed.inject(LanguageService).setLangLables([{ locale: 'en', labels }]);
  const counts = [1, 2].map((doctorsCount) => {
    const fixture = TestBed.createComponent(SpecialityRowComponent);
    fixture.componentRef.setInput('speciality', { ...speciality('FAM', 'Family medicine'), doctorsCount });
    fixture.componentRef.setInput('withCount', true);
    fixture.detectChanges();
    return (fixture.nativeElement as HTMLElement).querySelector('.v-quiet')!.textContent.trim();
  });
  expect(counts).toEqual(told);
});
