import { Component, inject, viewChild } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { documentTextOutline, downloadOutline } from 'ionicons/icons';

import { PermissionService } from '../../core/permissions/permission.service';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { FileAddresses } from '../../core/requests/file-addresses';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import { PageComponent } from '../../shared/widgets/page.component';
import { DocumentViewComponent } from './document-view.component';

/** The document that the page before has handed over. */
@Component({
  selector: 'app-pdf-viewer',
  imports: [DocumentViewComponent, EmptyStateComponent, IonIcon, PageComponent, TranslatePipe],
  template: `
    <app-page [heading]="'PDF#HEADER#HEADER#VIEWER' | translate">
      @if (details && canDownload) {
        <button
          bar
          type="button"
          class="v-icon-round"
          [attr.aria-label]="'REPORT-DETAILS#FOOTER#ACTIONBUTTON#DOWNLOAD' | translate"
          (click)="view()?.download()"
        >
          <ion-icon [icon]="icons.downloadOutline" aria-hidden="true" />
        </button>
      }
      @if (details) {
        <app-document-view
          [url]="details.url"
          [mimeType]="details.mimeType || 'application/pdf'"
          [name]="details.patientId || 'document'"
        />
      } @else {
        <app-empty-state text="NO_DATA_FOUND_TITLE" [icon]="icons.documentTextOutline" />
      }
    </app-page>
  `,
  styles: `
    .v-icon-round {
      background: none;
    }
    app-document-view {
      margin: 0 calc(-1 * var(--v-margin)) calc(-1 * var(--v-space-6));
    }
  `,
})
export class PdfViewerPage {
  /** Another may be handed over while this one is open. */
  protected readonly details = inject(FileAddresses).getPdfDetailsToPreview();
  protected readonly canDownload = !!inject(PermissionService).canViewOption('DOCDOWNLOAD');
  protected readonly view = viewChild(DocumentViewComponent);
  protected readonly icons = { documentTextOutline, downloadOutline };
}
