import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '../../shared/translate/translate.pipe';
import type { LanguageObject } from '../settings/configuration.types';
import { LanguageService } from '../language/language.service';
import { SessionStore } from '../session/session.store';

/** Greets the signed-in patient. */
@Component({
  selector: 'app-greeting-page',
  imports: [IonContent, TranslatePipe],
  template: `
    <ion-content>
      <div class="greeting">
        <img src="assets/art/logo.svg" alt="Voran" width="35" height="40" />
        <h1>
          <small>{{ 'HOME#MOBILE#LABEL#WELCOME' | translate }}</small>
          {{ session.getPersonName() }}
        </h1>
        @for (other of otherLanguages(); track other.localeCode) {
          <button type="button" class="v-chip" [lang]="other.localeCode" (click)="choose(other)">
            {{ other.localName }}
          </button>
        }
      </div>
    </ion-content>
  `,
  styles: `
    .greeting {
      display: flex;
      align-items: center;
      gap: var(--v-space-3);
      padding-top: calc(10px + env(safe-area-inset-top));
    }
    h1 {
      flex: 1;
      min-width: 0;
      font: var(--v-type-title);
    }
    small {
      display: block;
      color: var(--v-text-2);
      font: var(--v-type-small);
      letter-spacing: 0;
    }
  `,
})
export class GreetingPage {
  protected readonly session = inject(SessionStore);
  private readonly language = inject(LanguageService);

  protected otherLanguages(): LanguageObject[] {
    const current = this.language.getCurrentLanguage();
    return this.language.getLanguageList().filter(({ localeCode }) => localeCode !== current);
  }

  protected choose(language: LanguageObject): void {
    this.language.setCurrentLang(language);
  }
}
