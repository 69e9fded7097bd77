import { TestBed } from '@angular/core/testing';

import { provideMemoryStore } from '../../../testing/memory-store';
import { LanguageService } from '../../core/language/language.service';
import { MeasuredPipe } from './measured';

it.each([
  [0.0035, 'en', '0.0035'],
  ['6.20', 'ar', '٦٫٢٠'],
  // A mark beside the "-" lets the range begin on the right.
  ['-2-2', 'ar', '-٢ \u200F-\u200F ٢'],
  ['120 - 160', 'ar', '١٢٠ \u200F - \u200F ١٦٠'],
  ['120–160', 'ar', '١٢٠ \u200F–\u200F ١٦٠'],
  ['120/80', 'ar', '١٢٠ / ٨٠'],
  ['<5', 'ar', '< ٥'],
  ['120-160', 'en', '120-160'],
  ['-', 'ar', '-'],
  [null, 'ar', ''],
])('%j in "%s" is %j', (value, language, text) => {
  TestBed.configureTestingModule({ providers: [provideMemoryStore()] });
  const languages = TestBed.inject(LanguageService);
  languages.setNumeralFormat({ ar: { format: 'ar-SA' } } as never);
  languages.setCurrentLang({ localeCode: language, rtl: String(language === 'ar') });
  const shown = TestBed.inject(MeasuredPipe).transform(value);
  // Isolated numbers stand apart here.
  expect(shown.replace(/\u2066(.*?)\u2069/g, ' $1 ').trim()).toBe(text);
});
