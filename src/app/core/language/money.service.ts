import { Injectable, inject } from '@angular/core';
import { environment } from '../environment';
import { fixDecimalPlaces } from '../util/amounts';
import { LanguageService } from './language.service';

/** The currency's text and the rounding of amounts, as configured. */
@Injectable({ providedIn: 'root' })
export class MoneyService {
  private readonly language = inject(LanguageService);

  private currency = environment.CURRENCY;
  private currencyByLanguage: { locale: string; text: string }[] = [];
  private roundOrTruncate = 'T';
  private roundOfDecimals = 2;

  /** In the current language when the label tables name it, unless `plain`. */
  getCurrency(plain = false): string {
    const code = this.language.getCurrentLanguage();
    const localized = plain ? undefined : this.currencyByLanguage.find(({ locale }) => locale === code);
    return localized?.text ?? this.currency;
  }
  setCurrency(text: string | undefined): void {
    this.currency = text || environment.CURRENCY;
  }
  setCurrencyLocale(texts: { locale: string; text: string }[]): void {
    this.currencyByLanguage = texts;
  }

  /** Mode "T" truncates; any other mode, an absent one included, rounds to two decimals. */
  setRounding(mode: string | undefined, decimals: number | string | undefined): void {
    this.roundOrTruncate = mode ?? '';
    this.roundOfDecimals = Number(decimals ?? 2);
  }

  fixDecimalPlaces(value: unknown, kind?: 'number'): number;
  fixDecimalPlaces(value: unknown, kind: 'number' | 'string'): number | string;
  fixDecimalPlaces(value: unknown, kind: 'number' | 'string' = 'number'): number | string {
    return fixDecimalPlaces(value, kind, this.roundOrTruncate, this.roundOfDecimals);
  }
}
