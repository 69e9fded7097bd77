import { TestBed } from '@angular/core/testing';

import { speciality } from '../../../testing/master-data';
import { provideMemoryStore } from '../../../testing/memory-store';
import { LanguageService } from '../../core/language/language.service';
import { SpecialityRowComponent } from './speciality-row.component';

const PLURAL = { 'FINDDOCSPEC#TITLE#LABEL#DOCTORCOUNT': 'Physicians' };
const FEW = {
  'FINDDOCSPEC#TITLE#LABEL#DOCTORCOUNT#ONE': 'One physician',
  'FINDDOCSPEC#TITLE#LABEL#DOCTORCOUNT#TWO': 'A pair',
};

it.each([
  ['has words for one and two', { ...PLURAL, ...FEW }, ['One physician', 'A pair']],
  ['has none', PLURAL, ['1 Physicians', '2 Physicians']],
])('counts doctors in the words of a server that %s', (_, labels, few) => {
  TestBed.configureTestingModule({ providers: [provideMemoryStore()] });
  TestBed.inject(LanguageService).setLangLables([{ locale: 'en', labels }]);
  const counts = [1, 2, 3].map((doctorsCount) => {
    const fixture = TestBed.createComponent(SpecialityRowComponent);
    fixture.componentRef.setInput('speciality', { ...speciality('FAM', 'Family medicine'), doctorsCount });
    fixture.componentRef.setInput('withCount', true);
    fixture.detectChanges();
    return (fixture.nativeElement as HTMLElement).querySelector('.v-quiet')!.textContent.trim();
  });
  expect(counts).toEqual([...few, '3 Physicians']);
});
