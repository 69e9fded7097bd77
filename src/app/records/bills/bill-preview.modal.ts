import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonModalToken } from '@ionic/angular/ion-modal-token';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { ServerHtmlComponent } from '../../shared/widgets/server-html.component';
import { SheetHeaderComponent } from '../../shared/widgets/sheet-header.component';

export type PreviewWord = 'PRINT' | 'CLOSE';

const TITLE = 'BILLDETAIL#SUB#TITLE#PRINTPREVIEW';

/** A bill as it will be on paper. Closes with a `PreviewWord`; the opener prints. */
@Component({
  selector: 'app-bill-preview-modal',
  imports: [IonButton, ServerHtmlComponent, SheetHeaderComponent, TranslatePipe],
  template: `
    <app-sheet-header [heading]="title" (closed)="close('CLOSE')" />
    <app-server-html [html]="previewHtml()" [heading]="title | translate" />
    <div class="v-sheet-actions">
      <ion-button (click)="close('PRINT')">{{ 'BILLDETAIL#SUB#TITLE#PRINT' | translate }}</ion-button>
    </div>
  `,
  styles: `
    app-server-html {
      margin-top: var(--v-space-2);
      border: 1px solid var(--ion-border-color);
      border-radius: var(--v-radius-m);
      overflow: hidden;
    }
    /* At hand below a long bill. */
    .v-sheet-actions {
      --below: calc(var(--v-space-6) + var(--ion-safe-area-bottom, 0px));
      position: sticky;
      bottom: calc(-1 * var(--below));
      margin: 0 0 calc(-1 * var(--below));
      padding: var(--v-space-3) 0 var(--below);
      background: var(--ion-background-color);
    }
  `,
})
export class BillPreviewModal {
  static readonly dialogLabel = TITLE;

  readonly previewHtml = input.required<string>();

  private readonly sheet = inject(IonModalToken);

  protected readonly title = TITLE;

  protected close(word: PreviewWord): void {
    void this.sheet.dismiss(word);
  }
}
