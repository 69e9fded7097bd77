import { Component, computed, inject, input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonModalToken } from '@ionic/angular/ion-modal-token';

import { LanguageService } from '../../core/language/language.service';
import type { LocalizedText } from '../../core/master/master.types';
import { textOrFirst } from '../../core/translate/localized-text';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { markupDirection } from '../../core/util/markup-direction';
import { SheetHeaderComponent } from '../../shared/widgets/sheet-header.component';

const TITLE = 'TCMODAL#MODAL#TITLE#TERMS_COND';

/** Terms to agree to. Closes with true, or with nothing. They are the server's HTML, which Angular cleans. */
@Component({
  selector: 'app-tc-modal',
  imports: [FormsModule, IonButton, SheetHeaderComponent, TranslatePipe],
  template: `
    <app-sheet-header [heading]="title" (closed)="sheet.dismiss()" />
    <div class="v-sheet-body v-markup text" [attr.dir]="direction()" [innerHTML]="text()"></div>
    <label class="v-row in-option">
      <span class="v-grow">{{ 'TCMODAL#MODAL#LABEL#TERMS_COND_CHECK' | translate }}</span>
      <input type="checkbox" [(ngModel)]="terms" />
    </label>
    <div class="v-sheet-actions">
      <ion-button [disabled]="!terms" (click)="continue()">
        {{ 'TCMODAL#ACTION#BUTTON#CONTINUE' | translate }}
      </ion-button>
    </div>
  `,
  styles: `
    .text ::ng-deep p + p,
    label {
      margin-top: var(--v-space-3);
    }
  `,
})
export class TermsModalComponent {
  static readonly dialogLabel = TITLE;

  /** One text for every language, or one for each. */
  readonly content = input<string | LocalizedText>();

  private readonly language = inject(LanguageService);

  protected readonly sheet = inject(IonModalToken);
  protected readonly title = TITLE;
  protected terms = false;
  protected readonly text = computed(() => {
    const content = this.content();
    if (typeof content === 'string') return content;
    return textOrFirst(content, this.language.getCurrentLanguage(), 'packageContent') ?? '';
  });
  protected readonly direction = computed(() => markupDirection(this.text()));

  protected continue(): void {
    void this.sheet.dismiss(true);
  }
}
