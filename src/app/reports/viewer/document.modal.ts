import { Component, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { closeOutline, downloadOutline } from 'ionicons/icons';

import { PermissionService } from '../../core/permissions/permission.service';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { DocumentViewComponent } from './document-view.component';

/** A PDF over the page. */
@Component({
  selector: 'app-document-modal',
  imports: [DocumentViewComponent, IonIcon, TranslatePipe],
  template: `
    <div class="frame">
      <div class="v-sheet-head">
        <h2 class="v-title">{{ 'DOCUMENT#HEADER#TITLE#PDF' | translate }}</h2>
        @if (canDownload) {
          <button
            type="button"
            [attr.aria-label]="'REPORT-DETAILS#FOOTER#ACTIONBUTTON#DOWNLOAD' | translate"
            (click)="view.download()"
          >
            <ion-icon [icon]="icons.downloadOutline" aria-hidden="true" />
          </button>
        }
        <button type="button" [attr.aria-label]="'HEALTHPKG#SUCCESS#BUTTON#CLOSE' | translate" (click)="close()">
          <ion-icon [icon]="icons.closeOutline" aria-hidden="true" />
        </button>
      </div>
      <div class="document"><app-document-view #view [url]="url()" [name]="name()" /></div>
    </div>
  `,
  styles: `
    .frame {
      display: flex;
      flex-direction: column;
      height: 100%;
    }
    .v-sheet-head {
      flex: none;
      padding: 0 var(--v-margin) var(--v-space-2);
    }
    .document {
      flex: 1;
      min-height: 0;
      overflow-y: auto;
      overscroll-behavior: contain;
    }
  `,
})
export class DocumentModal {
  static readonly dialogLabel = 'DOCUMENT#HEADER#TITLE#PDF';

  readonly url = input.required<string>();
  /** Under which it is saved, without an ending. */
  readonly name = input('document');

  private readonly sheet = inject(IonModalToken);
  protected readonly canDownload = !!inject(PermissionService).canViewOption('DOCDOWNLOAD');
  protected readonly icons = { closeOutline, downloadOutline };

  protected close(): void {
    void this.sheet.dismiss();
  }
}
