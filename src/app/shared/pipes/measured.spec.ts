import { TestBed } from '@angular/core/testing';

import { provideMemoryStore } from '../../../testing/memory-store';
import { LanguageService } from '../../core/language/language.service';
import { MeasuredPipe, withMinus } from './measured';

it.each<[unknown, string, string, 'RANGE'?]>([
  [0.0035, 'en', '0.0035'],
  ['6.20', 'ar', '٦٫٢٠'],
  [-3, 'en', '−3'],
  ['-3', 'ar', '−٣'],
  ['-2-2', 'en', '−2 to 2'],
  ['-2-2', 'ar', '−٢ إلى ٢'],
  ['-10 - -1.50', 'en', '−10 to −1.50'],
  // A mark beside the "-" lets the range begin on the right.
  ['120 - 160', 'ar', '١٢٠ \u200F - \u200F ١٦٠'],
  ['120–160', 'ar', '١٢٠ \u200F–\u200F ١٦٠'],
  // These keep their order.
  ['120/80', 'ar', '١٢٠/٨٠'],
  ['1/2', 'ar', '١/٢'],
  ['1,000.5', 'ar', '١,٠٠٠٫٥'],
  ['<5', 'ar', '< ٥'],
  ['120-160', 'en', '120-160'],
  ['-', 'ar', '-'],
  [null, 'ar', ''],
  ['-5.0', 'en', 'up to 5.0', 'RANGE'],
  ['3.5 -', 'ar', 'من ٣٫٥', 'RANGE'],
  ['-2-', 'en', 'from −2', 'RANGE'],
  ['3.5-5.1', 'en', '3.5-5.1', 'RANGE'],
  ['-', 'en', '-', 'RANGE'],
])('%j in "%s" is %j', (value, language, text, kind) => {
  TestBed.configureTestingModule({ providers: [provideMemoryStore()] });
  const languages = TestBed.inject(LanguageService);
  languages.setNumeralFormat({ ar: { format: 'ar-SA' } } as never);
  languages.setCurrentLang({ localeCode: language, rtl: String(language === 'ar') });
  const shown = TestBed.inject(MeasuredPipe).transform(value, kind);
  // Isolated numbers stand apart here.
  expect(
    shown
      .replace(/\u2066(.*?)\u2069/g, ' $1 ')
      .replace(/ +/g, ' ')
      .trim(),
  ).toBe(text);
});

it.each([
  ['Value should be between -2 and -1.5', 'Value should be between [−2] and [−1.5]'],
  ['بين -٢ و-١', 'بين [−٢] و[−١]'],
  ['2026-01-05, ward A-5, 09:00 -17:00', '2026-01-05, ward A-5, 09:00 -17:00'],
])('%s', (text, shown) =>
  expect(
    withMinus(text)
      .replace(/\u2066/g, '[')
      .replace(/\u2069/g, ']'),
  ).toBe(shown),
);
