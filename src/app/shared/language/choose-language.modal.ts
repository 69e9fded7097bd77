import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { LanguageService } from '../../core/language/language.service';
import type { LanguageObject } from '../../core/settings/configuration.types';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { SheetHeaderComponent } from '../widgets/sheet-header.component';

const TITLE = 'SELECT_LANG#MODAL#TITLE#SELECT_LANG';

/** Lists the provider's languages and applies the chosen one itself; closes without data. */
@Component({
  selector: 'app-choose-language-modal',
  imports: [IonButton, SheetHeaderComponent, TranslatePipe],
  template: `
    <app-sheet-header [heading]="title" (closed)="continue()" />
    <div class="v-sheet-list" role="radiogroup" [attr.aria-label]="title | translate">
      @for (entry of langList; track entry.localeCode) {
        <label class="v-row in-option">
          <span class="v-grow v-strong" [lang]="entry.localeCode">{{ entry.localName }}</span>
          <input
            type="radio"
            name="language"
            [checked]="entry === selectedLanguage"
            (change)="chooseLanguauge(entry)"
          />
        </label>
      }
    </div>
    <div class="v-sheet-actions v-two">
      <ion-button fill="outline" (click)="continue()">{{ 'SELECT#ACTION#CANCEL' | translate }}</ion-button>
      <ion-button (click)="continue(selectedLanguage)">{{
        'SELECT_PAT#ACTION#BUTTON#CONTINUE' | translate
      }}</ion-button>
    </div>
  `,
  styles: `
    label {
      min-height: 68px;
    }
  `,
})
export class ChooseLanguageModalComponent {
  static readonly dialogLabel = TITLE;

  private readonly language = inject(LanguageService);
  private readonly sheet = inject(IonModalToken);

  protected readonly title = TITLE;
  protected readonly langList = this.language.getLanguageList();
  protected selectedLanguage = this.langList.find((entry) => this.isCurrent(entry));

  protected chooseLanguauge(entry: LanguageObject): void {
    this.selectedLanguage = entry;
  }

  protected continue(language?: LanguageObject): void {
    if (language && !this.isCurrent(language)) this.language.setCurrentLang(language);
    void this.sheet.dismiss();
  }

  private isCurrent({ localeCode }: LanguageObject): boolean {
    return localeCode === this.language.getCurrentLanguage();
  }
}
