import { Injectable, inject } from '@angular/core';
import { LanguageService } from '../../core/language/language.service';
import { PageStack } from '../../core/navigation/page-stack';
import type { LanguageObject } from '../../core/settings/configuration.types';
import { Sheets } from '../../core/ui/sheets';

/** What a language button does: of two languages it offers the other one, else it opens the list. */
@Injectable({ providedIn: 'root' })
export class LanguageChoice {
  private readonly language = inject(LanguageService);
  private readonly pages = inject(PageStack);
  private readonly sheets = inject(Sheets);

  get switchToLang(): LanguageObject | undefined {
    const languages = this.language.getLanguageList();
    const current = this.language.getCurrentLanguage();
    return languages.length === 2 ? languages.find(({ localeCode }) => localeCode !== current) : undefined;
  }

  /** The device's own language comes without a name. */
  get currentLangName(): string | undefined {
    const current = this.language.getCurrentLanguage();
    const listed = this.language.getLanguageList().find(({ localeCode }) => localeCode === current);
    return this.language.getCurrentLanguageName() ?? listed?.localName;
  }

  /** Answers with the new language; with none for the second half of a double tap, which would switch back. */
  switchLanguage(): LanguageObject | undefined {
    const other = this.pages.isRebuilding() ? undefined : this.switchToLang;
    if (other) this.language.setCurrentLang(other);
    return other;
  }

  async chooseLanguage(): Promise<void> {
    const { ChooseLanguageModalComponent } = await import('./choose-language.modal');
    await this.sheets.open(ChooseLanguageModalComponent, {}, { dismissible: true });
  }
}
