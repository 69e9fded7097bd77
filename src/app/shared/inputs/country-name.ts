import { Pipe, type PipeTransform, inject } from '@angular/core';

import { LanguageService } from '../../core/language/language.service';
import type { CountryRow } from './input.types';

const OTHER_SCRIPT = /[^\p{Script=Latin}\P{L}]/u;

/** The lists of countries are English; the device knows the names in other languages. A name in another script stays. */
export function countryNamesIn(language: string): (country: CountryRow) => string {
  let names: Intl.DisplayNames | undefined;
  return ([name, code]) => {
    if (language === 'en' || OTHER_SCRIPT.test(name)) return name;
    try {
      names ??= new Intl.DisplayNames(language, { type: 'region', fallback: 'none' });
      return names.of(code.toUpperCase()) ?? name;
    } catch {
      // A server's language or country code that is none by the standard.
      return name;
    }
  };
}

/** A country's name in the patient's language. */
@Pipe({ name: 'countryName' })
export class CountryNamePipe implements PipeTransform {
  private readonly language = inject(LanguageService);

  transform(country: CountryRow | null | undefined): string {
    return country ? countryNamesIn(this.language.getCurrentLanguage())(country) : '';
  }
}
